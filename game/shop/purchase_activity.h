// A purchase in the device's store, from the tap on the button to the final message: shows a waiting window and the
// store's own dialog, then lets what was bought fly to its counters, or reports that nothing was bought.
//     PurchaseActivity::Start(product, button.WorldPosition(), {*this, [this](bool isPaid) { if (isPaid) Close(); }});
// The purchase continues even if the window that started it is gone.
#pragma once
#include <memory>
#include <optional>

#include "game/shop/bank_manager.h"
#include "platform/base/math.h"

namespace Game {

struct PurchaseActivity {
    // The pieces fly from `from`, by default the middle of the screen. Calls `finishAction` once.
    static void Start(const std::shared_ptr<IStoreContent>& product, std::optional<Vector2> from,
                      const Action<bool>& finishAction);
};

}  // namespace Game
