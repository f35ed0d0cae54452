// Payments and gifts of the player that must never be forgotten.
#pragma once
#include "engine/database/data_requester.h"

namespace DeduzUrazod {

// Over any open database, so also over one that was downloaded. Reads throw when the database can't be read.
class PurchasesDbAccess {
  public:
    explicit PurchasesDbAccess(SqliteConnection& connection) : connection_(connection) {}
    // On the disk when it returns true; inside a unit of work, when that is committed.
    bool AddPurchase(std::string_view product);
    int GetPurchasesCount();
    int GetPurchasesCountByName(std::string_view product);
    std::vector<std::string> GetPurchasedProducts();  // one for each purchase
    double GetDaysSinceLastPurchase();                // 0 when there was none

  private:
    SqliteConnection& connection_;
};

// The ids of the gifts that the player received, so that each is given once.
class GiftsDbAccess {
  public:
    GiftsDbAccess();
    bool StoreGift(int64_t id);
    bool IsGiftStored(int64_t id) const { return ids_.contains(id); }

  private:
    std::set<int64_t> ids_;
};

}  // namespace DeduzUrazod
