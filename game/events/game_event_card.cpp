/*
 * Adds a progress bar and flying pieces to the event button, for a card on the order ribbon.
 * ShowLimit has to come before ShowValue, which takes the total for the text from the slider's
 * maximum. Fill animates the bar by calling ShowValue at each step.
 */
#include "game/events/game_event_card.h"

#include "engine/core/container.h"
#include "game/hud/counters.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

void GameEventCard::OnClick() {
    if (TakesPresses()) GameEventButtonWithInfo::OnClick();
}

void GameEventCard::ShowLimit(int64_t maximum) {
    progressSlider_->Host().SetActive(maximum > 0);
    // At least 1, so that the slider's range isn't empty while the bar is hidden.
    progressSlider_->SetMaximum(static_cast<float>(std::max<int64_t>(maximum, 1)));
}

void GameEventCard::ShowValue(float value) {
    progressSlider_->SetValue(value);
    // The text drops fractions: at 3.5 of 10 it is given 3 and 10.
    ShowProgress(static_cast<int64_t>(value), static_cast<int64_t>(progressSlider_->Maximum()));
}

Task<> GameEventCard::Fill(float to) {
    // Read once before the animation, because ShowValue moves the slider: from 2 to 5, halfway is
    // 3.5.
    const float from = progressSlider_->Value();
    co_await movements_.Play({.seconds = 0.3f, .step = [this, from, to](float t) { ShowValue(Lerp(from, to, t)); }});
}

void GameEventCard::FlyIntoCard(const Ref<Object>& original, int pieces, Vector2 from, const Ref<Object>& goal,
                                const Action<>& onComplete) {
    Container::Get<UI::ICurrencyUIHandlersManager>()->Fly(
        {.original = original,
         .pieces = pieces,
         .from = from,
         .goal = goal,
         .onArrived = {*this, [this, goal](int) { movements_.Register(Gulping(goal)); }},
         .onComplete = {*this, [this, onComplete](bool) {
        if (IsActive()) onComplete();  // hidden cards are updated when they appear
    }}});
}

void GameEventCard::Describe() {
    Class<GameEventCard> c("Game.GameEvents.GameEventCard");
    c.bases<GameEventButtonWithInfo>();
    c.parts<&GameEventCard::progressSlider_>();
}

}  // namespace Game::GameEvents
