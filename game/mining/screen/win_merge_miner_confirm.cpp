/*
 * Shows a price on the button of a two-button dialog, and lets the end of an optional event close
 * it.
 */
#include "game/mining/screen/win_merge_miner_confirm.h"

#include "game/events/game_events.h"
#include "game/settings/tools.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

void WinMergeMinerConfirm::Initialize(int price, const std::shared_ptr<IGameEventMergeMinerInfo>& event) {
    currencyButton_->Label()->SetText(Tools::NumberToString(price));
    // The cast gives null both for a missing event and for one that isn't an IGameEventInfo, and
    // nothing is subscribed then.
    if (const auto info = std::dynamic_pointer_cast<IGameEventInfo>(event))
        info->OnFinish.Add(*this, [this](IGameEventInfo&, bool) { Close(); });
}

void WinMergeMinerConfirm::Describe() {
    Class<WinMergeMinerConfirm> c("Game.GameEvents.WinMergeMinerConfirm");
    c.bases<Win2BtnDlg>();
    c.method("Initialize", +[](WinMergeMinerConfirm& window, int price) { window.Initialize(price); });
    c.field("currencyButton", &WinMergeMinerConfirm::currencyButton_).hidden();
}

}  // namespace Game::GameEvents
