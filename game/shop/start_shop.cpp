#include "game/shop/start_shop.h"

#include "engine/core/container.h"
#include "engine/database/data_requester.h"
#include "game/shop/delivery.h"
#include "platform/app/app.h"
#include "platform/preferences/preferences.h"

namespace Game {
namespace {

// A player who has started over has kept the diamonds that they had paid for. The store may report these payments again.
void RememberEarlierPayments(Preferences& preferences) {
    constexpr const char* key = "payments_before_reset";
    const std::string earlier = preferences.GetText(key);
    if (earlier.empty()) return;
    const bool isStored = DeduzUrazod::DataRequesterLocal::ExecuteQuery(
        db::Query("INSERT OR IGNORE INTO deliveries(payment, sku, is_counted) "
                  "SELECT value->>0, value->>1, value->>2 FROM json_each({0})",
                  earlier));
    if (isStored) preferences.Delete(key);
}

}  // namespace

void RegisterPurchases() {
    RememberEarlierPayments(app::TheApp().GetPreferences());
    DeduzUrazod::Container::Register<IDelivery>(std::make_shared<Delivery>());
}

}  // namespace Game
