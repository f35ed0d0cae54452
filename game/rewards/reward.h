// What the game pays out, and for what.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/economy/currency.h"

class LuaTable;

namespace Game {

class Reward {
  public:
    Reward() = default;
    // {gold = 50, diamonds = 2}: an entry that can't be read is an error line and is left out.
    Reward(const std::shared_ptr<LuaTable>& table, std::string source);

    const std::string& Source() const { return source_; }
    const std::vector<CurrencyValue>& Items() const { return items_; }
    // Adds up with what is there of the same currency. False for an amount below 1.
    bool AddCurrency(CurrencyType currency, int value);

  private:
    std::string source_;
    std::vector<CurrencyValue> items_;
};

void DescribeEconomy();

}  // namespace Game
