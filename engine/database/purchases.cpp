/*
 * Records purchases through a borrowed connection and keeps received gifts as a set of ids in a
 * global value. Purchases are read back by counting, listing or dating them.
 */
#include "engine/database/purchases.h"

#include "engine/database/data_access.h"

namespace DeduzUrazod {

bool PurchasesDbAccess::AddPurchase(std::string_view product) {
    // The flush is tried only if the insertion succeeded, and both must succeed for true.
    return connection_.ExecuteQuery(QueriesHolder::GetQuery("AddPurchase", product)) && connection_.FlushToDisk();
}

// Returns the column "result" of the only row.
static int ReadCount(SqliteConnection& connection, const db::Query& query) {
    // Throws at value() if the query fails, and at at() if there is no such column or no row.
    return connection.ReadColumnsToDictionary(query).value().at("result").at(0).To<int>();
}

int PurchasesDbAccess::GetPurchasesCount() {
    return ReadCount(connection_, QueriesHolder::GetQuery("GetPurchasesCount"));
}

int PurchasesDbAccess::GetPurchasesCountByName(std::string_view product) {
    return ReadCount(connection_, QueriesHolder::GetQuery("GetPurchasesCountByName", product));
}

std::vector<std::string> PurchasesDbAccess::GetPurchasedProducts() {
    return connection_.ReadColumn<std::string>("SELECT iap_name FROM purchases").value();
}

double PurchasesDbAccess::GetDaysSinceLastPurchase() {
    // Dividing by 86400.0 rather than 86400 keeps fractions: 129600 seconds give 1.5 days. Without
    // purchases MAX is NULL, which arrives as an empty optional and becomes 0.
    auto days =
        connection_.Read<double>("SELECT (strftime('%s', 'now') - MAX(complete_date)) / 86400.0 FROM purchases");
    return days.value().value_or(0);
}

GiftsDbAccess::GiftsDbAccess() : ids_(InGlobalValue("gifts_ids")) {}

bool GiftsDbAccess::StoreGift(int64_t id) {
    // An id that is already in the set changes nothing, but is saved again.
    ids_->insert(id);
    return ids_.Save();
}

}  // namespace DeduzUrazod
