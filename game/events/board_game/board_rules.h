// The picnic's rules without any view: what lies on the fields, the state of a run, and the choice of the next roll.
#pragma once
#include <variant>

#include "game/economy/currency.h"

class Json;

namespace Game {
class SingleReward;
}

namespace Game::GameEvents {

enum class BonusType { Undefined = 0, FreeRoll = 1, RewardBoost = 2 };

// Payouts that are counted together: a currency, a bonus, or an item by its field's reward name.
using PayoutKind = std::variant<std::string, CurrencyType, BonusType>;

// Holds at most one of points, reward and bonus. The start field is empty.
struct BoardField {
    int points = 0;
    std::string rewardName;
    std::shared_ptr<SingleReward> reward;
    BonusType bonus = BonusType::Undefined;

    std::optional<PayoutKind> Kind() const;  // nothing if it isn't counted
    int Amount() const;                      // of the currency on the field; else 1
};

// The script's target for a kind: `amount` of it in `rolls` rolls.
struct PayoutPace {
    int amount, rolls;
};
using PayoutPaces = std::map<PayoutKind, PayoutPace>;

// The state of a run, which is stored with its event.
struct BoardState {
    int pos = -1;                     // index of the field; -1 before the first roll, from the start field
    bool boost = false;               // the next points or prize count double
    bool freeroll = false;            // the next roll costs nothing
    int rollsCounter = 0;             // including free ones
    bool offerPurchased = false;      // the ticket offer, which is sold once per run
    std::map<PayoutKind, int> store;  // what the player got so far

    int Place() const { return std::max(pos, 0); }
    std::string ToJson() const;
    static BoardState FromJson(const std::string& text);  // throws if `text` isn't valid JSON
};

// Returns the next roll, from 1 to 6. It is random, but what the player got too seldom becomes more likely, and what
// they got too often doesn't come.
int ChooseRoll(const std::vector<BoardField>& ring, const BoardState& state, const PayoutPaces& paces);

void DescribeBoardRules();

}  // namespace Game::GameEvents
