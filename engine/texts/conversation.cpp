/*
 * Steps through the phrases of one dialogue. A constructor collects the matching keys from the
 * group and goes to the first phrase; after that, each step moves a shared index, looks its key up
 * again and builds a new Phrase. The keys stay as collected, so replacing Locale changes where
 * texts come from, but not which keys are visited.
 */
#include "engine/texts/conversation.h"

#include <fmt/format.h>

#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

// For "hello1" this matches "hello1_2_fox", but neither "hello1_fox" nor "hello1_2_red_fox", since
// the speaker can't contain '_'.
std::string PatternOf(const std::string& dialogName) { return fmt::format(R"(\A{}_\d+_[^_]+\Z)", dialogName); }

}  // namespace

// A null group becomes an empty one, so Locale can be used here without a check and Count() is 0.
Conversation::Conversation(std::string dialogName, LocaleManager::Group group, const std::string& regex)
    : DialogName(std::move(dialogName)), Locale(group ? std::move(group) : std::make_shared<LocaleGroup>()) {
    // Needs the member DialogName, since the parameter has been moved from.
    keys_ = Locale->GetKeysByRegex(regex.empty() ? PatternOf(DialogName) : regex);
    if (keys_.empty()) LogError("Conversation: There is no conversation with key '{}'.", DialogName);
    Reset();
}

Conversation::Conversation(std::string dialogName, const std::string& groupName, const std::string& regex)
    : Conversation(std::move(dialogName), LocaleManager::Instance()->GetGroup(groupName), regex) {}

bool Conversation::IsConversationExist(const std::string& dialogName, const LocaleManager::Group& group) {
    return group->IsAnyKeyMatchRegex(PatternOf(dialogName));
}

bool Conversation::IsConversationExist(const std::string& dialogName, const std::string& groupName) {
    return LocaleManager::Instance()->IsAnyKeyMatchRegex(groupName, PatternOf(dialogName));
}

bool Conversation::GoTo(int index) {
    // Stored even if out of range, so that the way back works: with 2 phrases, NextPhrase() at 1
    // stores 2 and returns false, and PrevPhrase() then returns to 1.
    PhraseIndex = index;
    CurrentPhrase = nullptr;
    if (index < 0 || index >= Count()) return false;
    const std::string& key = keys_[static_cast<size_t>(index)];
    // The speaker follows the last '_'. For a key without one, npos + 1 is 0, so the whole key is
    // taken.
    CurrentPhrase = std::make_shared<Phrase>(key, Locale->GetString(key), key.substr(key.rfind('_') + 1));
    return true;
}

void Conversation::Describe() {
    Class<Phrase> phrase("DeduzUrazod.Conversation.Phrase");
    phrase.constructor<std::string, std::string, std::string>();
    phrase.property("Key", &Phrase::key);
    phrase.property("Text", &Phrase::text);
    phrase.property("CharName", &Phrase::charName);

    Class<Conversation> c("DeduzUrazod.Conversation");
    c.constructor<std::string, LocaleManager::Group, const std::string&>().optional();
    c.constructor<std::string, std::string, const std::string&>().optional();
    c.property("Count", &Conversation::Count);
    c.field("DialogName", &Conversation::DialogName);
    c.field("PhraseIndex", &Conversation::PhraseIndex);
    c.field("Locale", &Conversation::Locale);
    c.field("CurrentPhrase", &Conversation::CurrentPhrase).optional();
    c.method("NextPhrase", &Conversation::NextPhrase);
    c.method("PrevPhrase", &Conversation::PrevPhrase);
    c.method("Reset", &Conversation::Reset);
    using Exists = bool (*)(const std::string&, const std::string&);
    using ExistsIn = bool (*)(const std::string&, const LocaleManager::Group&);
    c.staticMethod("IsConversationExist", static_cast<Exists>(&Conversation::IsConversationExist));
    c.staticMethod("IsConversationExist", static_cast<ExistsIn>(&Conversation::IsConversationExist));
}

}  // namespace DeduzUrazod
