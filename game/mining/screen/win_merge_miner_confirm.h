// Asks the player to confirm that diamonds end a wait in the mine.
#pragma once
#include <memory>

#include "engine/ui/windows/dialogs.h"
#include "game/mining/rules/mining_event.h"

namespace Game::GameEvents {

class WinMergeMinerConfirm final : public Win2BtnDlg {
  public:
    // The window closes when the event ends, if one is given.
    void Initialize(int price, const std::shared_ptr<IGameEventMergeMinerInfo>& event = {});
    static void Describe();

  private:
    Ref<Button> currencyButton_;
};

}  // namespace Game::GameEvents
