// A dialogue from a group of texts: phrases with their speakers, in the order of the file. The keys consist of the
// dialogue's name, a number and the speaker:
//     hello1_1_rabbit = Good morning.
//     hello1_2_fox = Is it?
#pragma once
#include <optional>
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

    const std::string& DialogName() const { return dialogName_; }
    int Count() const { return static_cast<int>(keys_.size()); }
    int PhraseIndex() const { return index_; }
    void SetPhraseIndex(int index) { index_ = index; }
    const LocaleManager::Group& Locale() const { return group_; }
    std::optional<Phrase> CurrentPhrase() const;  // nullopt before the first and after the last
    // Return false if there is no such phrase.
    bool NextPhrase() { return GoTo(index_ + 1); }
    bool PrevPhrase() { return GoTo(index_ - 1); }
    void Reset() { index_ = 0; }

    static void Describe();

  private:
    bool GoTo(int index);

    std::string dialogName_;
    LocaleManager::Group group_;
    std::vector<std::string> keys_;
    int index_ = 0;
};

}  // namespace DeduzUrazod
