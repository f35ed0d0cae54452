// What a guest says over the board for a moment, at each turn of the story: when a day begins, and when he brings the next
// one. It covers nothing that could be touched.
#pragma once
#include "engine/texts/conversation.h"
#include "platform/base/animations.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Game::MergeGames {

class GuestWords final : public Component {
  public:
    // The first line of that dialogue in the story's texts, after what is being said. Nothing where there is none.
    void Say(const std::string& dialogue);
    // Once for each day of the story, from 1 on. The first one begins with first steps, which say enough.
    void GreetDay(int day);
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
