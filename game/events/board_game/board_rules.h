// The picnic's rules without its pictures: what lies on the fields, how far a run is, and which number comes next.
#pragma once
#include <variant>

#include "game/economy/currency.h"

class Json;

namespace Game {
class SingleReward;
}

namespace Game::GameEvents {

enum class BonusType { Undefined = 0, FreeRoll = 1, RewardBoost = 2 };

// What is counted together: a currency, a bonus, or a thing by the name of its field.
using PayoutKind = std::variant<std::string, CurrencyType, BonusType>;

// At most one of these; nothing at the start.
struct BoardField {
    int points = 0;
    std::string rewardName;
    std::shared_ptr<SingleReward> reward;
    BonusType bonus = BonusType::Undefined;

    std::optional<PayoutKind> Kind() const;  // nothing: it isn't counted
    int Amount() const;                      // of the currency that lies there; else 1
};

// The script's aim: so much of a kind in so many rolls.
struct PayoutPace {
    int amount, rolls;
};
using PayoutPaces = std::map<PayoutKind, PayoutPace>;

// A run, as it is stored with its event.
struct BoardState {
    int pos = -1;                     // -1: nothing was rolled yet, which is the start
    bool boost = false;               // the next points or prize count double
    bool freeroll = false;            // the next roll costs nothing
    int rollsCounter = 0;             // free ones too
    bool offerPurchased = false;      // the tickets that are sold once a run
    std::map<PayoutKind, int> store;  // what the player got

    int Place() const { return std::max(pos, 0); }
    std::string ToJson() const;
    static BoardState FromJson(const std::string& text);  // throws for what is no such record
};

// The next roll, from 1 to 6. By chance, but what the player got too seldom comes rather soon, and what they got too
// often doesn't.
int ChooseRoll(const std::vector<BoardField>& ring, const BoardState& state, const PayoutPaces& paces);

void DescribeBoardRules();

}  // namespace Game::GameEvents
