// A purchase in the phone's store, from the press of the button to the last word about it: a waiting window, the phone's
// own sheet, then what was bought flies to its counters, or one line says that nothing was bought.
//     PurchaseActivity::Start(product, button.WorldPosition(), {*this, [this](bool isPaid) { if (isPaid) Close(); }});
// It goes on when the window that began it has gone.
#pragma once
#include "game/shop/bank_manager.h"
#include "platform/base/math.h"

namespace Game {

struct PurchaseActivity {
    // `from`: where the pieces burst out, else in the middle of the screen. Calls back once.
    static void Start(const std::shared_ptr<IStoreContent>& product, std::optional<Vector2> from,
                      const Action<bool>& finishAction);
};

}  // namespace Game
