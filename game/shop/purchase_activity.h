// A purchase in the phone's store, from the press of the button to the last word about it: a waiting window, the phone's
// own sheet, then what was bought flies to its counters, or one line says that nothing was bought.
//     PurchaseActivity::Start(product, {*this, [this](bool isPaid) { if (isPaid) Close(); }}, button.WorldPosition());
// It goes on when the window that began it has gone.
#pragma once
#include "game/shop/bank_manager.h"
#include "platform/base/math.h"

namespace Game {

struct PurchaseActivity {
    // Calls back once. `from`: where the pieces burst out, else in the middle of the screen.
    static void Start(const std::shared_ptr<IStoreContent>& product, const Action<bool>& finishAction,
                      std::optional<Vector2> from = {});
};

}  // namespace Game
