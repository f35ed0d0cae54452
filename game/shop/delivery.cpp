#include "game/shop/delivery.h"

#include "engine/core/container.h"
#include "engine/database/data_requester.h"
#include "engine/logging/logger.h"
#include "game/cloud_save/cloud_helper.h"
#include "game/rewards/currency_helper.h"
#include "game/rewards/reward.h"
#include "platform/app/app.h"
#include "platform/preferences/preferences.h"

namespace Game {

namespace {

const VortaLog log = LogManager::GetLogger("Delivery");

// Removes the price at the end of an SKU: "films" for "films.0_99".
std::string WithoutPrice(const std::string& sku) {
    const size_t dot = sku.find_last_not_of("0123456789_");
    return dot != sku.npos && sku[dot] == '.' ? sku.substr(0, dot) : sku;
}

// A player who has started over has kept the diamonds that they had paid for. The store may report these payments again.
void RememberEarlierPayments(Preferences& preferences) {
    constexpr const char* key = "payments_before_reset";
    const std::string earlier = preferences.GetText(key);
    if (earlier.empty()) return;
    const bool isStored =
        DataRequesterLocal::ExecuteQuery(db::Query("INSERT OR IGNORE INTO deliveries(payment, sku, is_counted) "
                                                   "SELECT value->>0, value->>1, value->>2 FROM json_each({0})",
                                                   earlier));
    if (isStored) preferences.Delete(key);
}

}  // namespace

void Delivery::RegisterOwner(const std::string& sku, const Action<const Payment&>& onPaid) {
    if (!sku.empty()) owners_[sku] = onPaid;
}

std::string Delivery::OwnedSku(const std::string& sku) const {
    const auto isSameProduct = [product = WithoutPrice(sku)](const auto& owner) {
        return EqualIgnoringCase(WithoutPrice(owner.first), product);
    };
    auto found = owners_.find(sku);
    if (found == owners_.end()) found = std::ranges::find_if(owners_, isSameProduct);
    return found == owners_.end() ? sku : found->first;
}

bool Delivery::HasOwner(const std::string& sku) const {
    const auto owner = owners_.find(OwnedSku(sku));
    return owner != owners_.end() && owner->second.CanBeCalled();
}

bool Delivery::Deliver(const Payment& payment, const Game::Reward* reward) {
    SqliteConnection& database = DataRequesterLocal::Connection();
    if (IsDelivered(payment.id)) {
        log.Info("{} has already been delivered: {}", payment.sku, payment.id);
        return database.FlushToDisk().has_value();  // the disk may have refused it the first time
    }
    if (const auto cloud = Container::Find<ICloudHelper>(); cloud && cloud->IsGardenDiscarded()) {
        log.Info("{} will be delivered to the garden that replaces this one", payment.sku);
        return false;
    }
    const bool hasOwner = HasOwner(payment.sku);
    const bool hasReward = reward && !reward->IsEmpty();
    if (!hasOwner && !hasReward && !payment.isWithoutReward) {
        log.Error("Nothing to deliver for {}", payment.sku);
        return false;
    }

    db::UnitOfWork delivery(database);
    database.ExecuteQuery(db::Query("INSERT INTO deliveries(payment, sku) VALUES({0}, {1})", payment.id, payment.sku));
    if (hasReward) Container::Get<ICurrencyHelper>()->Reward(*reward);
    if (hasOwner) {
        try {
            Payment delivered = payment;
            delivered.isRewardGranted = hasReward;
            owners_[OwnedSku(payment.sku)](delivered);
        } catch (const std::exception& error) {  // rolled back, the delivery would fail again at each start
            log.Error(error);
            database.ExecuteQuery(
                db::Query("UPDATE deliveries SET error={0} WHERE payment={1}", error.what(), payment.id));
        }
    }
    return delivery.Commit() && database.FlushToDisk();
}

bool Delivery::IsDelivered(const std::string& paymentId) const {
    const db::Query query("SELECT 1 FROM deliveries WHERE payment={0}", paymentId);
    const auto found = DataRequesterLocal::Connection().Read<int>(query);
    return found && *found;  // if reading fails, so does writing: nothing is granted twice
}

// The delivery is unknown if the player's database has since been lost or replaced. The new record says so for support.
bool Delivery::Count(const std::string& paymentId, const std::string& sku) {
    const db::Query query(
        "INSERT INTO deliveries(payment, sku, is_counted, error) VALUES({0}, {1}, 1, 'delivered to another garden') "
        "ON CONFLICT DO UPDATE SET is_counted=1 WHERE is_counted=0 RETURNING 1",
        paymentId, sku);
    const auto counted = DataRequesterLocal::Connection().Read<int>(query);
    return counted && *counted;
}

void RegisterPurchases() {
    RememberEarlierPayments(app::TheApp().GetPreferences());
    Container::Register<IDelivery>(std::make_shared<Delivery>());
}

}  // namespace Game
