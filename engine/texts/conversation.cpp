#include "engine/texts/conversation.h"

#include <fmt/format.h>

#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

std::string PatternOf(const std::string& dialogName) { return fmt::format(R"(\A{}_\d+_[^_]+\Z)", dialogName); }

}  // namespace

Conversation::Conversation(std::string dialogName, LocaleManager::Group group, const std::string& regex)
    : dialogName_(std::move(dialogName)), group_(group ? std::move(group) : std::make_shared<LocaleGroup>()) {
    keys_ = group_->GetKeysByRegex(regex.empty() ? PatternOf(dialogName_) : regex);
    if (keys_.empty()) LogError(fmt::format("Conversation: There is no conversation with key '{}'.", dialogName_));
}

Conversation::Conversation(std::string dialogName, const std::string& groupName, const std::string& regex)
    : Conversation(std::move(dialogName), LocaleManager::Instance()->GetGroup(groupName, true), regex) {}

bool Conversation::IsConversationExist(const std::string& dialogName, const LocaleManager::Group& group) {
    return group->IsAnyKeyMatchRegex(PatternOf(dialogName));
}

bool Conversation::IsConversationExist(const std::string& dialogName, const std::string& groupName) {
    return LocaleManager::Instance()->IsAnyKeyMatchRegex(groupName, PatternOf(dialogName));
}

std::optional<Conversation::Phrase> Conversation::CurrentPhrase() const {
    if (index_ < 0 || index_ >= Count()) return {};
    const std::string& key = keys_[index_];
    return Phrase{key, group_->GetString(key), key.substr(key.rfind('_') + 1)};
}

bool Conversation::GoTo(int index) {
    index_ = index;
    return index_ >= 0 && index_ < Count();
}

void Conversation::Describe() {
    Class<Phrase> phrase("DeduzUrazod.Conversation.Phrase");
    phrase.property("Key", &Phrase::key);
    phrase.property("Text", &Phrase::text);
    phrase.property("CharName", &Phrase::charName);

    Class<Conversation> c("DeduzUrazod.Conversation");
    c.constructor<std::string, LocaleManager::Group, const std::string&>().optional();
    c.constructor<std::string, std::string, const std::string&>().optional();
    c.property("DialogName", &Conversation::DialogName);
    c.property("Count", &Conversation::Count);
    c.property("PhraseIndex", &Conversation::PhraseIndex, &Conversation::SetPhraseIndex);
    c.property("Locale", &Conversation::Locale);
    c.property("CurrentPhrase", +[](Conversation& all) {
        const std::optional<Phrase> phrase = all.CurrentPhrase();
        return phrase ? std::make_shared<Phrase>(*phrase) : nullptr;
    });
    c.method("NextPhrase", &Conversation::NextPhrase);
    c.method("PrevPhrase", &Conversation::PrevPhrase);
    c.method("Reset", &Conversation::Reset);
    using Exists = bool (*)(const std::string&, const std::string&);
    using ExistsIn = bool (*)(const std::string&, const LocaleManager::Group&);
    c.staticMethod("IsConversationExist", static_cast<Exists>(&Conversation::IsConversationExist));
    c.staticMethod("IsConversationExist", static_cast<ExistsIn>(&Conversation::IsConversationExist));
}

}  // namespace DeduzUrazod
