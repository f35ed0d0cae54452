// The picnic's rules, without any view: contents of the fields, state of a run, and what a roll yields.
#pragma once
#include <algorithm>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "game/economy/currency.h"
#include "platform/base/namespace.h"

namespace pond {
class Json;
}

namespace Game {
class SingleReward;
}

namespace Game::GameEvents {

enum class BonusType { Undefined = 0, FreeRoll = 1, RewardBoost = 2 };

// Payouts are counted by kind: a currency, a bonus, or an item, which is identified by its field's reward name.
using PayoutKind = std::variant<std::string, CurrencyType, BonusType>;

// The contents of a field: points, a reward or a bonus. The start field is empty.
struct BoardField {
    int points = 0;
    std::string rewardName;
    std::shared_ptr<SingleReward> reward;
    BonusType bonus = BonusType::Undefined;

    std::optional<PayoutKind> Kind() const;  // nothing for points and empty fields, which aren't counted
    int Amount() const;                      // amount of the currency on the field; 1 for anything else
};

// The script's target for a kind of payout: `amount` in `rolls` rolls on average.
struct PayoutPace {
    int amount, rolls;
};
using PayoutPaces = std::map<PayoutKind, PayoutPace>;

// The result of a roll.
struct BoardThrow {
    int value = 0;  // the number rolled
    int from = 0, to = 0;
    int points = 0;
    std::shared_ptr<SingleReward> reward;
    BonusType bonus = BonusType::Undefined;
};

// The state of a run, which is stored with its event.
struct BoardState {
    int pos = -1;                     // index of the player's field; -1 before the first roll
    bool boost = false;               // the next points or prize count double
    bool freeroll = false;            // the next roll costs nothing
    int rollsCounter = 0;             // including free ones
    bool offerPurchased = false;      // the ticket offer, which is sold once per run
    std::map<PayoutKind, int> store;  // payouts so far

    int FieldIndex() const { return std::max(pos, 0); }
    // Chooses the number, moves the player and counts what the new field yields. The caller grants the result's points
    // or reward.
    BoardThrow Roll(const std::vector<BoardField>& ring, const PayoutPaces& paces);

    std::string ToJson() const;
    static BoardState FromJson(const std::string& text);  // throws if `text` isn't valid JSON
};

// Returns a random roll, from 1 to 6, with weights that keep the payouts close to their targets: a field is more likely
// if its kind is behind the target, and is avoided if its kind is far ahead.
int ChooseRoll(const std::vector<BoardField>& ring, const BoardState& state, const PayoutPaces& paces);

void DescribeBoardRules();

}  // namespace Game::GameEvents
