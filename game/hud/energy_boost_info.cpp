/*
 * Keeps the boost switch in step with the energy boost service. A click changes the service, and
 * the service's events lead back to Show, which redraws everything from the service's current
 * state.
 */
#include "game/hud/energy_boost_info.h"

#include "engine/core/container.h"
#include "game/economy/energy_boost.h"
#include "game/merge_board/view/popup_info_handler.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace Game::UI {

void EnergyBoostInfo::OnCreated() {
    btnBoost_->OnClick.Add(*this, &EnergyBoostInfo::Switch);
    // The service may be registered later than this component is created, so subscribing waits for
    // it. The events report only changes, hence the first Show.
    Container::CallOnRegister<IEnergyBoost>({*this, [this](const std::shared_ptr<IEnergyBoost>& boost) {
        boost->OnChangeAvailability.Add(*this, [this](bool) { Show(); });
        boost->OnChangeActivity.Add(*this, [this](bool) { Show(); });
        Show();
    }});
}

// Doesn't redraw the switch itself. The popup gets the state read back from the service after the
// change.
void EnergyBoostInfo::Switch() {
    const auto boost = Container::Get<IEnergyBoost>();
    boost->SetBoostEnabled(!boost->BoostEnabled());
    Container::Get<IPopupInfoHandler>()->ShowEnergyBoostPopup(boost->BoostEnabled());
}

// Serves both events: it ignores their arguments and reads both states anew.
void EnergyBoostInfo::Show() {
    const auto boost = Container::Get<IEnergyBoost>();
    const bool isOn = boost->IsOn();
    SetVisible(boost->IsAvailable());
    boosted_->SetActive(isOn);
    energyIcon_->SetSprite(isOn ? "icons:energy_icon2" : "icons:energy_icon");
    progressBack_->SetSprite(isOn ? "kit:energy_panel2" : "kit:pill");
}

void EnergyBoostInfo::Describe() {
    Class<EnergyBoostInfo> c("Game.UI.EnergyBoostInfo");
    c.bases<Component>();
    c.parts<&EnergyBoostInfo::btnBoost_, &EnergyBoostInfo::progressBack_, &EnergyBoostInfo::energyIcon_,
            &EnergyBoostInfo::boosted_>();
}

}  // namespace Game::UI
