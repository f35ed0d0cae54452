/*
 * Provides the list of supported languages, read from the settings at the first call, and logs the
 * device's language beside the game's fixed one.
 */
#include "engine/texts/languages.h"

#include "engine/core/configuration.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"
#include "platform/types/json.h"

namespace DeduzUrazod {

const std::vector<std::string>& AppLangs::SupportedLangCodes() {
    static const auto codes =
        ReadSettings("AppLangs")["supportedLangCodes"].To(std::vector{std::string(InternalLangCode)});
    // Later calls return the same vector, so references to it stay valid.
    return codes;
}

void AppLangs::Init() {
    LogInfo("Detected language: {}", TheEnvironment().device.language);
    LogWarning("App language is set to: '{}' (forced)", LangCode);
}

}  // namespace DeduzUrazod
