#pragma once
#include <memory>

#include "game/shop/bank_manager.h"

namespace Game {

// A purchase in the phone's store from the press of the button to the last word about it. One at a time.
class PurchaseActivity {
  public:
    // Calls back whether it was paid. The shop is closed, so nothing is.
    void Start(const std::shared_ptr<IStoreContent>&, const Action<bool>& finishAction) { finishAction(false); }
};

}  // namespace Game
