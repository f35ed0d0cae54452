#include "engine/database/purchases.h"

#include "engine/database/data_access.h"
#include "platform/base/log.h"
#include "platform/types/json.h"

namespace DeduzUrazod {

bool PurchasesDbAccess::AddPurchase(std::string_view product) {
    return connection_.ExecuteQuery(QueriesHolder::GetQuery("AddPurchase", product)) && connection_.FlushToDisk();
}

int PurchasesDbAccess::GetPurchasesCount() {
    return connection_.Read<int>(QueriesHolder::GetQuery("GetPurchasesCount")).value().value();
}

int PurchasesDbAccess::GetPurchasesCountByName(std::string_view product) {
    return connection_.Read<int>(QueriesHolder::GetQuery("GetPurchasesCountByName", product)).value().value();
}

std::vector<std::string> PurchasesDbAccess::GetPurchasedProducts() {
    return connection_.ReadColumn<std::string>("SELECT iap_name FROM purchases").value();
}

double PurchasesDbAccess::GetDaysSinceLastPurchase() {
    auto days =
        connection_.Read<double>("SELECT (strftime('%s', 'now') - MAX(complete_date)) / 86400.0 FROM purchases");
    return days.value().value_or(0);
}

constexpr std::string_view GiftIds = "gifts_ids";

GiftsDbAccess::GiftsDbAccess() {
    std::string text = DataAccess::GlobalValueGetAs<std::string>(GiftIds, "[]");
    try {
        ids_ = FromJson<std::set<int64_t>>(text);
    } catch (const std::exception& error) {
        LogError(fmt::format("GiftsDbAccess: {} can't be parsed and is reset: {}: {}", GiftIds, text, error.what()));
    }
}

bool GiftsDbAccess::StoreGift(int64_t id) {
    ids_.insert(id);
    return DataAccess::GlobalValueSet(GiftIds, ToJson(ids_));
}

}  // namespace DeduzUrazod
