// A dialogue from a group of texts: phrases with their speakers, in the order of the file. The keys consist of the
// dialogue's name, a number and the speaker:
//     hello1_1_rabbit = Good morning.
//     hello1_2_fox = Is it?
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/texts/locale_manager.h"

namespace DeduzUrazod {

class Conversation {
  public:
    struct Phrase {
        std::string key, text, charName;
    };
    // `regex` selects other keys.
    Conversation(std::string dialogName, LocaleManager::Group group, const std::string& regex = {});
    // Uses the group with this name. If there is none, there are no phrases.
    Conversation(std::string dialogName, const std::string& groupName, const std::string& regex = {});
    static bool IsConversationExist(const std::string& dialogName, const LocaleManager::Group& group);
    static bool IsConversationExist(const std::string& dialogName, const std::string& groupName);

    int Count() const { return static_cast<int>(keys_.size()); }
    // Return false if there is no such phrase.
    bool NextPhrase() { return GoTo(PhraseIndex + 1); }
    bool PrevPhrase() { return GoTo(PhraseIndex - 1); }
    void Reset() { GoTo(0); }

    // Scripts can change all of these. A new index or group takes effect with the next step.
    std::string DialogName;
    LocaleManager::Group Locale;
    int PhraseIndex = 0;
    std::shared_ptr<Phrase> CurrentPhrase;  // null before the first and after the last

    static void Describe();

  private:
    bool GoTo(int index);

    std::vector<std::string> keys_;
};

}  // namespace DeduzUrazod
