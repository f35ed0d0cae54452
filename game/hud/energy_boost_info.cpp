#include "game/hud/energy_boost_info.h"

#include "engine/core/container.h"
#include "game/economy/energy_boost.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace Game::UI {

using DeduzUrazod::Container;

void EnergyBoostInfo::OnCreated() {
    btnBoost_->OnClick.Add(*this, &EnergyBoostInfo::Switch);
    Container::CallOnRegister<IEnergyBoost>({*this, [this](const std::shared_ptr<IEnergyBoost>& boost) {
        boost->OnChangeAvailability.Add(*this, [this](bool) { Show(); });
        boost->OnChangeActivity.Add(*this, [this](bool) { Show(); });
        Show();
    }});
}

void EnergyBoostInfo::Switch() {
    const auto boost = Container::Get<IEnergyBoost>();
    boost->SetBoostEnabled(!boost->BoostEnabled());
    animations_.CancelAll();  // a previous message says the opposite
    Flash(boost->BoostEnabled() ? boostOn_ : boostOff_).RunDetached();
}

void EnergyBoostInfo::Show() {
    const auto boost = Container::Get<IEnergyBoost>();
    const bool isOn = boost->IsOn();
    SetVisible(boost->IsAvailable());
    boosted_->SetActive(isOn);
    energyIcon_->SetSprite(isOn ? "icons:energy_icon2" : "icons:energy_icon");
    progressBack_->SetSprite(isOn ? "kit:energy_panel2" : "kit:pill");
}

Task<> EnergyBoostInfo::Flash(Ref<Object> message) {
    message->SetActive(true);
    const Ref<Group> group = message->Get<Group>();
    Tween growing{.seconds = 0.6f, .target = message};
    growing.step = [message, group](float t) {
        message->SetScale(1 + 0.5f * t);
        group->SetAlpha(std::min(1.0f, 3 * (1 - t)));
    };
    co_await animations_.Play(growing);
    message->SetActive(false);
}

void EnergyBoostInfo::Describe() {
    Class<EnergyBoostInfo> c("Game.UI.EnergyBoostInfo");
    c.bases<Component>();
    c.parts<&EnergyBoostInfo::btnBoost_, &EnergyBoostInfo::progressBack_, &EnergyBoostInfo::energyIcon_,
            &EnergyBoostInfo::boosted_, &EnergyBoostInfo::boostOn_, &EnergyBoostInfo::boostOff_>();
}

}  // namespace Game::UI
