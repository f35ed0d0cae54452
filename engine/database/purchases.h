// The player's purchases and received gifts, which must never be lost.
#pragma once
#include <cstdint>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/database/data_requester.h"
#include "platform/types/persisted_json.h"

namespace DeduzUrazod {

// Works on any open database, including a downloaded one. The getters throw if the database can't be read.
class PurchasesDbAccess {
  public:
    explicit PurchasesDbAccess(SqliteConnection& connection) : connection_(connection) {}
    // If it returns true, the purchase is flushed to the disk; inside a unit of work, that happens at the commit.
    bool AddPurchase(std::string_view product);
    int GetPurchasesCount();
    int GetPurchasesCountByName(std::string_view product);
    std::vector<std::string> GetPurchasedProducts();  // one entry per purchase
    double GetDaysSinceLastPurchase();                // 0 if there were none

  private:
    SqliteConnection& connection_;
};

// The ids of all received gifts, so that each is given only once.
class GiftsDbAccess {
  public:
    GiftsDbAccess();
    bool StoreGift(int64_t id);
    bool IsGiftStored(int64_t id) const { return ids_->contains(id); }

  private:
    PersistedJson<std::set<int64_t>> ids_;
};

}  // namespace DeduzUrazod
