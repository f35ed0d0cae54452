#include "game/shop/delivery.h"

#include "engine/core/container.h"
#include "engine/database/data_requester.h"
#include "engine/logging/logger.h"
#include "game/rewards/currency_helper.h"
#include "game/rewards/reward.h"

namespace Game {

using namespace DeduzUrazod;
namespace {

const VortaLog log = LogManager::GetLogger("Delivery");

}  // namespace

void Delivery::Owns(const std::string& sku, const Action<const Payment&>& give) { owners_[sku] = give; }

bool Delivery::Deliver(const Payment& payment, const Game::Reward* reward) {
    SqliteConnection& database = DataRequesterLocal::Connection();
    const auto given = database.Read<int>(db::Query("SELECT COUNT(*) FROM deliveries WHERE payment={0}", payment.id));
    if (!given) return false;
    if (given->value_or(0) > 0) {
        log.InfoFormat("{0} was delivered already: {1}", payment.sku, payment.id);
        return true;
    }
    db::UnitOfWork delivery(database);
    if (!database.ExecuteQuery(db::Query("INSERT INTO deliveries VALUES({0}, {1})", payment.id, payment.sku)))
        return false;
    if (reward && !reward->IsEmpty()) Container::Get<ICurrencyHelper>()->Reward(*reward);
    if (const auto owner = owners_.find(payment.sku); owner != owners_.end()) {
        try {
            owner->second(payment);
        } catch (const std::exception& error) {  // undone, it would fail again at each start
            log.Error(error);
        }
    }
    return database.Secure() && delivery.Commit();
}

}  // namespace Game
