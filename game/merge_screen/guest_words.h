// A speech bubble in which a guest says something over the board at each turn of the story: when a day begins, and when
// a guest brings the next one. It doesn't cover anything interactive.
#pragma once
#include "engine/texts/conversation.h"
#include "platform/base/animations.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Game::MergeGames {

class GuestWords final : public Component {
  public:
    // Queues the first line of this dialogue in the story's texts. Does nothing if it doesn't exist.
    void Say(const std::string& dialogue);
    // Greets the player once on each day of the story, from 1 on, but not on the first, whose tutorial steps say
    // enough.
    void GreetDay(int day);
    // Says the last words of the story once. An update may add days, which are still greeted.
    void EndStory(int lastDay);
    static void Describe();

  private:
    Task<> Speak();

    Ref<Image> face_;
    Ref<Text> name_, words_;
    std::vector<DeduzUrazod::Conversation::Phrase> waiting_;
    Task<> speaking_;
    Animations movements_{*this};
};

}  // namespace Game::MergeGames
