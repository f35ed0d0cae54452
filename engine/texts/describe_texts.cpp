#include "engine/core/text_utils.h"
#include "engine/texts/conversation.h"
#include "engine/texts/languages.h"
#include "engine/texts/locale_manager.h"
#include "engine/texts/localized_text.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

using namespace DeduzUrazod;

namespace {

// Scripts see these namespaces as classes.
struct Languages {};
struct Texts {};

}  // namespace

void DescribeTexts() {
    Class<Languages> languages("DeduzUrazod.AppLangs");
    languages.staticProperty("LangCode", +[] { return std::string(AppLangs::LangCode); });
    languages.staticProperty("InternalLangCode", +[] { return std::string(AppLangs::InternalLangCode); });
    languages.staticProperty("SupportedLangCodes", &AppLangs::SupportedLangCodes);
    languages.staticProperty("IsLangInternal", +[] { return AppLangs::LangCode == AppLangs::InternalLangCode; });
    languages.staticProperty("IsLangForced", +[] { return true; });
    languages.staticProperty("SystemLanguageStr", +[] { return TheEnvironment().device.language; });
    Class<Texts> texts("DeduzUrazod.TextUtils");
    texts.staticMethod("GetPluralIndex",
                       +[](int count) { return TextUtils::GetPluralIndex(count, AppLangs::LangCode); });
    Conversation::Describe();
    LocaleManager::Describe();
    LocalizedText::Describe();
}
