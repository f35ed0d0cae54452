/*
 * Keeps two buttons in step with the pass: a plain one that redraws as soon as the keys change,
 * and one on the merge board that can delay this. On the board, a key change during a pending
 * display only sets hasNewBlossoms_. The throw that follows takes that flag and sends blossoms
 * flying, and their arrival runs the plain button's update. The badge decides how long the board
 * button stays once all prizes are reached.
 */
#include "game/events/passes/golden_pass_buttons.h"

#include "engine/core/container.h"
#include "engine/ui/components/badges.h"
#include "game/events/passes/game_event_golden_pass_info.h"
#include "game/hud/counters.h"
#include "platform/audio/audio.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

void GoldenPassButton::OnCreated() {
    pass_ =
        std::dynamic_pointer_cast<GameEventGoldenPassInfo>(Container::Get<IGameEventsManager>()->GetEvent(EventName()));
    // The lambda makes a virtual call, so the board button's override, which may postpone the
    // update, runs for it too.
    if (pass_) pass_->OnKeysChanged.Add(*this, [this] { OnKeysChanged(); });
    GameEventButtonWithInfo::OnCreated();
}

bool GoldenPassButton::IsMatchingEvent(const IGameEventInfo& event) const {
    return IsMatching<GameEventGoldenPassInfo>(event);
}

void GoldenPassButton::UpdateInfo() {
    const int cost = pass_->Cost();
    // When all prizes are reached, Cost() is that of the last one, so the bar is drawn full
    // instead of showing leftover keys.
    ShowProgress(pass_->IsAllReached() ? cost : pass_->Keys(), cost);
}

void GoldenPassButton::OnKeysChanged() {
    // The subscription exists even while the event is inactive, when there is nothing to redraw.
    if (!EventInfo()) return;
    UpdateInfo();
    animations_.Register(
        {.seconds = 0.2f, .ease = Ease::InQuad, .target = Ref<Object>(&Host()), .step = [this](float t) {
        Host().SetScale(1 + 0.15f * t);
    }, .back = true});
}

void GoldenPassButton::Describe() {
    Class<GoldenPassButton> c("Game.GameEvents.GoldenPassButton");
    c.bases<GameEventButtonWithInfo>();
}

// --- On the merge board

void GoldenPassIngameButton::OnCreated() {
    GoldenPassButton::OnCreated();
    if (!pass_) return;
    pass_->OnStart.Add(*this, &GoldenPassIngameButton::UpdateEvent);
    pass_->OnEarningsThrown.Add(*this, &GoldenPassIngameButton::OnBlossomsThrown);
    Container::Get<IBadgeHandler>()->OnChanged.Add(*this, &GoldenPassIngameButton::OnBadgeChanged);
}

void GoldenPassIngameButton::UpdateInfo() {
    GoldenPassButton::UpdateInfo();
    // Undoes the hiding in OnBadgeChanged: once the progress is redrawn, the badge may be seen.
    news_->SetActive(true);
}

void GoldenPassIngameButton::OnKeysChanged() {
    if (pass_->IsDisplayPending())
        hasNewBlossoms_ = true;
    else
        GoldenPassButton::OnKeysChanged();
}

void GoldenPassIngameButton::OnBlossomsThrown(Vector2 from) {
    // The exchange comes first, so the flag is cleared even without an event to show, and a later
    // throw can't replay old keys.
    if (!std::exchange(hasNewBlossoms_, false) || !EventInfo()) return;
    Container::Get<UI::ICurrencyUIHandlersManager>()->Fly(
        {.original = blossom_, .pieces = 3, .from = from, .goal = &Host(), .onArrived = {*this, [this](int) {
        // Calls the base version explicitly, since the override could find the display still
        // pending and postpone the update again.
        GoldenPassButton::OnKeysChanged();
        audio::Play("merge_game:key");
    }}});
}

// A badge for the prize that an order's blossoms reach waits for them.
Task<> GoldenPassIngameButton::OnBadgeChanged(std::string name, int value) {
    if (name == badgeName_ && value > 0 && pass_->IsDisplayPending()) news_->SetActive(false);
    if (name != badgeName_ || value > 0 || !pass_->IsAllReached()) co_return;
    co_await NextFrame();  // the click that cleared the badge is still being handled
    UpdateEvent();
}

bool GoldenPassIngameButton::IsMatchingEvent(const IGameEventInfo& event) const {
    // With all prizes reached, a badge above 0 is what keeps the button visible. Clearing it makes
    // OnBadgeChanged call UpdateEvent, which checks this again.
    return GoldenPassButton::IsMatchingEvent(event) && event.State() == EventState::Started &&
           (!pass_->IsAllReached() || Container::Get<IBadgeHandler>()->GetBadgeStatus(badgeName_) > 0);
}

void GoldenPassIngameButton::Describe() {
    Class<GoldenPassIngameButton> c("Game.GameEvents.GoldenPassIngameButton");
    c.bases<GoldenPassButton>();
    c.parts<&GoldenPassIngameButton::badgeName_, &GoldenPassIngameButton::blossom_, &GoldenPassIngameButton::news_>();
}

}  // namespace Game::GameEvents
