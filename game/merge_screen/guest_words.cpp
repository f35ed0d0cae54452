/*
 * Shows queued phrases one after another in a bubble that is hidden in between. GreetDay and
 * EndStory decide by stored day numbers whether something is still to be said, and Say starts
 * Speak unless it is already running.
 */
#include "game/merge_screen/guest_words.h"

#include "engine/database/data_access.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace Game::MergeGames {

using DeduzUrazod::Conversation, DeduzUrazod::DataAccess;

void GuestWords::Say(const std::string& dialogue) {
    if (!Conversation::IsConversationExist(dialogue, "story")) return;
    const auto phrase = Conversation(dialogue, std::string("story")).CurrentPhrase();
    waiting_.push_back(*phrase);
    // A running Speak finds the new phrase in its loop, so two never share the bubble.
    if (speaking_.IsDone()) speaking_ = Speak();
}

constexpr const char* greetedDay = "greeted_story_day";

// Stores the day under this name. Returns false if that has been done before.
static bool Reaches(const char* name, int day) {
    // The stored day only grows here. With 3 stored, day 3 returns false, while day 5 is stored
    // and returns true.
    if (DataAccess::GlobalValueGetAs<int>(name) >= day) return false;
    DataAccess::GlobalValueSet(name, day);
    return true;
}

void GuestWords::GreetDay(int day) {
    // Reaches comes first, so that day 1 is stored although nothing is said.
    if (Reaches(greetedDay, day) && day > 1) Say(fmt::format("hello{}", day));
}

// Former versions stored the last words as the greeting of the next day, which an update may add.
void GuestWords::EndStory(int lastDay) {
    // With 7 as the last day, a stored 8 means that the last words have been said. It is set back
    // to 7, so that a day 8 added later is greeted.
    const bool hasEnded = DataAccess::GlobalValueGetAs<int>(greetedDay) > lastDay;
    if (hasEnded) DataAccess::GlobalValueSet(greetedDay, lastDay);
    if (Reaches("ended_story_day", lastDay) && !hasEnded) Say(fmt::format("hello{}", lastDay + 1));
}

Task<> GuestWords::Speak() {
    const Ref<Object> all = &Host();
    while (!waiting_.empty()) {
        co_await Seconds(0.6);
        const DeduzUrazod::Conversation::Phrase phrase = waiting_.front();
        // Removed before the waits below, during which Say may add to the queue.
        waiting_.erase(waiting_.begin());
        face_->SetSprite("guests:" + phrase.charName);
        name_->SetText(Translated("guests", phrase.charName));
        words_->SetText(phrase.text);
        all->SetActive(true);
        co_await movements_.Play({.seconds = 0.35f, .ease = Ease::OutBack, .target = all, .step = [all](float t) {
            all->SetScale(Lerp(0.7f, 1, t));
            // Opacity runs ahead of size: at t = 0.25 it is 0.5 while the scale is 0.775, and from
            // t = 0.5 on it stays at 1.
            all->Get<Group>()->SetAlpha(std::min(1.0f, 2 * t));
        }});
        // Longer phrases stay longer: a size of 40 gives 4.5 seconds.
        co_await Seconds(2.5 + 0.05 * static_cast<double>(phrase.text.size()));
        co_await movements_.Play(
            {.seconds = 0.3f, .target = all, .step = [all](float t) { all->Get<Group>()->SetAlpha(1 - t); }});
        all->SetActive(false);
    }
}

void GuestWords::Describe() {
    Class<GuestWords> c("Game.MergeGames.MergeGame.GuestWords");
    c.bases<Component>();
    c.parts<&GuestWords::face_, &GuestWords::name_, &GuestWords::words_>();
}

}  // namespace Game::MergeGames
