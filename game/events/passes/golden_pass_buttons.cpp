#include "game/events/passes/golden_pass_buttons.h"

#include "engine/core/container.h"
#include "engine/ui/components/badges.h"
#include "game/events/passes/pass_event.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

using namespace DeduzUrazod;

void GoldenPassButton::OnCreated() {
    pass_ = std::dynamic_pointer_cast<PassEvent>(Container::Get<IGameEventsManager>()->GetEvent(EventName()));
    if (pass_) pass_->OnKeysChanged.Add(*this, &GoldenPassButton::OnKeysChanged);
    GameEventButtonWithInfo::OnCreated();
}

void GoldenPassButton::UpdateInfo() {
    const int cost = pass_->Cost();
    ShowProgress(pass_->IsAllReached() ? cost : pass_->Keys(), cost);
}

Task<> GoldenPassButton::OnKeysChanged() {
    if (!EventInfo()) co_return;
    UpdateInfo();
    co_await animations_.Play(
        {.seconds = 0.2f, .ease = Ease::InQuad, .target = Ref<Object>(&Host()), .step = [this](float t) {
        Host().SetScale(1 + 0.15f * t);
    }, .back = true, .settles = true});
}

void GoldenPassButton::Describe() {
    Class<GoldenPassButton> c("Game.GameEvents.GoldenPassButton");
    c.bases<GameEventButtonWithInfo>();
}

// --- On the board

void GoldenPassIngameButton::OnCreated() {
    GoldenPassButton::OnCreated();
    if (!pass_) return;
    pass_->OnStart.Add(*this, &GoldenPassIngameButton::UpdateEvent);
    Container::Get<IBadgeHandler>()->OnChanged.Add(*this, &GoldenPassIngameButton::OnBadgeChanged);
}

Task<> GoldenPassIngameButton::OnBadgeChanged(std::string name, int value) {
    if (name != badgeName_ || value > 0 || !pass_->IsAllReached()) co_return;
    co_await NextFrame();  // the press that has seen it goes on
    UpdateEvent();
}

bool GoldenPassIngameButton::IsEventProper(const IGameEventInfo& event) const {
    return GoldenPassButton::IsEventProper(event) && event.State() == EventState::Started &&
           (!pass_->IsAllReached() || Container::Get<IBadgeHandler>()->GetBadgeStatus(badgeName_) > 0);
}

void GoldenPassIngameButton::Describe() {
    Class<GoldenPassIngameButton> c("Game.GameEvents.GoldenPassIngameButton");
    c.bases<GoldenPassButton>();
    c.parts("badgeName", &GoldenPassIngameButton::badgeName_);
}

}  // namespace Game::GameEvents
