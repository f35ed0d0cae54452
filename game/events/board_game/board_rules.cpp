/*
 * Decides where the figure lands and what that wins, and converts the state of a run to and from
 * JSON. BoardState::Roll() counts the roll, lets ChooseRoll() pick a value from 1 to 6, moves the
 * position and applies bonus, boost and prize. The die isn't uniform: each of the next six fields
 * is weighted by how far its payouts lag behind the script's target. The payouts recorded in
 * `store` after each roll feed the weights of the next one, so they have to survive saving.
 */
#include "game/events/board_game/board_rules.h"

#include "game/rewards/reward.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace Game::GameEvents {

namespace {

// Returns the key for stored data: "Game.CurrencyType:Diamonds" for enumerations, the plain name for items.
std::string KeyOf(const PayoutKind& kind) {
    // KindOf() takes a key with a colon for an enumeration, so the name of an item must not
    // contain one.
    if (const auto* name = std::get_if<std::string>(&kind)) return *name;
    const auto text = [](auto value) {
        const Type& type = typeOf<decltype(value)>;
        return TypeName(type) + ":" + EnumerationText(type, static_cast<int>(value));
    };
    const auto* currency = std::get_if<CurrencyType>(&kind);
    return currency ? text(*currency) : text(std::get<BonusType>(kind));
}

// Returns nothing and logs an error for a name unknown to this version.
std::optional<PayoutKind> KindOf(const std::string& key) {
    const size_t colon = key.find(':');
    if (colon == std::string::npos) return key;
    const std::string type = key.substr(0, colon);
    const Value name(key.substr(colon + 1));
    CurrencyType currency{};
    // Both the type and the name have to fit. A known type with an unknown name falls through to
    // the error below.
    if (type == TypeName(typeOf<CurrencyType>) && name.TryTo(currency)) return currency;
    BonusType bonus{};
    if (type == TypeName(typeOf<BonusType>) && name.TryTo(bonus)) return bonus;
    const bool isKnown = type.empty() || FindType(type);
    if (isKnown)
        LogError("StoreDictJsonConverter: Invalid key '{}'!", key);
    else
        LogError("StoreDictJsonConverter: Couldn't find Enum type '{}'!", type);
    return {};
}

}  // namespace

// A bonus takes precedence over a reward. A currency is identified by its type, so fields with
// different amounts of it share one count, and a field that has only points has no kind.
std::optional<PayoutKind> BoardField::Kind() const {
    if (bonus != BonusType::Undefined) return bonus;
    if (!reward || reward->IsEmpty()) return {};
    const auto currency = std::dynamic_pointer_cast<RewardItemCurrency>(reward->GetItem());
    if (currency) return currency->Value.Currency;
    return rewardName;
}

int BoardField::Amount() const {
    const auto currency = reward ? std::dynamic_pointer_cast<RewardItemCurrency>(reward->GetItem()) : nullptr;
    // Items and bonuses count as one piece.
    return currency ? currency->Value.Value : 1;
}

std::string BoardState::ToJson() const {
    Json json;
    json.Set("p", pos);
    json.Set("b", boost);
    json.Set("fr", freeroll);
    json.Set("rc", rollsCounter);
    json.Set("op", offerPurchased);
    Json::Object counted;
    for (const auto& [kind, count] : store) counted.push_back({KeyOf(kind), count});
    json.Set("store", std::move(counted));
    return json.ToText();
}

BoardState BoardState::FromJson(const std::string& text) {
    const Json json = Json::Parse(text);
    BoardState state;
    // A missing entry keeps the default of a new state.
    state.pos = json["p"].To(state.pos);
    state.boost = json["b"].To(state.boost);
    state.freeroll = json["fr"].To(state.freeroll);
    state.rollsCounter = json["rc"].To(state.rollsCounter);
    state.offerPurchased = json["op"].To(state.offerPurchased);
    if (const Json::Object* counted = json["store"].AsObject()) {
        // Payouts of an unknown kind are dropped while the rest is kept. They are gone for good
        // once the state is stored again.
        for (const auto& [key, count] : *counted)
            if (const auto kind = KindOf(key)) state.store[*kind] = count.To<int>();
    }
    return state;
}

// --- The next roll

namespace {

// Returns the weight of a field: the player got `payout` of its kind in `rolls` rolls, while the script's target is
// `target` in `targetRolls`. Until the player gets the first one, the weight grows with each roll.
float Weigh(float payout, int rolls, float target, int targetRolls) {
    const auto rollCount = static_cast<float>(rolls), targetCount = static_cast<float>(targetRolls);
    // With a target of 10 rolls, the weight is 0.3 at the third roll and reaches 1 at the tenth.
    if (payout <= 0) return rollCount / targetCount;
    // The target pace divided by the actual one, so above 1 the player is behind. Roll() has
    // already counted the current roll, so the divisor isn't zero.
    const float ratio = target / targetCount / (payout / rollCount);
    // For a target of 2 in 20 rolls and 1 received in 20, the ratio is 0.1 / 0.05 = 2 and the
    // weight 1. With 2 received in 10 rolls, the ratio is 0.5 and the field is excluded. Near the
    // target, the weight stays close to the plain pace of 0.1.
    if (ratio >= 1.25f) return ratio * 0.5f;
    return ratio <= 0.75f ? 0 : target / targetCount * ratio;
}

// Returns nothing for a field without a target: such fields share the probability that the others leave.
std::optional<float> Weigh(const BoardField& field, const BoardState& state, const PayoutPaces& paces) {
    const auto kind = field.Kind();
    const auto pace = kind ? paces.find(*kind) : paces.end();
    if (pace == paces.end() || pace->second.rolls <= 0) return {};
    const auto stored = state.store.find(*kind);
    const auto payout = static_cast<float>(stored == state.store.end() ? 0 : stored->second);
    // Converts currency to landings: if a field gives 50, then 150 received are 3 landings and a
    // target of 100 is 2.
    const auto amount = static_cast<float>(field.Amount());
    return Weigh(payout / amount, state.rollsCounter, static_cast<float>(pace->second.amount) / amount,
                 pace->second.rolls);
}

}  // namespace

int ChooseRoll(const std::vector<BoardField>& ring, const BoardState& state, const PayoutPaces& paces) {
    std::array<std::optional<float>, 6> weights;
    float sum = 0;
    for (size_t i = 0; i < weights.size(); i++) {
        // Entry i belongs to the field i + 1 steps ahead, and the remainder lets the view wrap
        // past the end of the ring.
        weights[i] = Weigh(ring[(state.FieldIndex() + i + 1) % ring.size()], state, paces);
        sum += weights[i].value_or(0);
    }
    const auto unset = std::ranges::count_if(weights, [](const auto& weight) { return !weight; });
    // If two fields weigh 0.3 and 0.1, the other four get 0.6 / 4 = 0.15 each. Once the targets
    // sum to 1 or more, fields without a target can't be drawn.
    const float share = unset > 0 && sum < 1 ? (1 - sum) / static_cast<float>(unset) : 0;
    if (unset > 0) sum = std::max(sum, 1.0f);

    float remaining = TheEnvironment().random.Range(0.0f, sum);
    for (size_t i = 0; i < weights.size(); i++) {
        // Walks through the weights until the drawn number is used up. With 0.3 and 0.1 in front,
        // a draw of 0.35 leaves 0.05 and then -0.05, so the roll is a 2.
        remaining -= weights[i].value_or(share);
        if (remaining <= 0) return static_cast<int>(i) + 1;
    }
    // Reached after a rounding error in the sum.
    LogWarning("BoardGameMainScreen: Couldn't get index! Rest: {}", remaining);
    return static_cast<int>(weights.size());
}

BoardThrow BoardState::Roll(const std::vector<BoardField>& ring, const PayoutPaces& paces) {
    // Counted first, because the weights divide by this number.
    rollsCounter++;
    BoardThrow thrown{.value = ChooseRoll(ring, *this, paces), .from = FieldIndex()};
    // From field 22 of 24, a 5 leads to field 3.
    thrown.to = pos = (thrown.from + thrown.value) % static_cast<int>(ring.size());

    const BoardField& field = ring[static_cast<size_t>(pos)];
    thrown.bonus = field.bonus;
    if (field.bonus == BonusType::FreeRoll) freeroll = true;
    if (field.bonus == BonusType::RewardBoost) boost = true;
    const bool isPrize = field.points > 0 || field.reward;
    // The boost is consumed only by a field with points or a reward. On others the condition stops
    // before the exchange, and the boost waits for a later roll.
    const int times = isPrize && std::exchange(boost, false) ? 2 : 1;
    if (field.points > 0) {
        thrown.points = field.points * times;
    } else if (field.reward) {
        // A new object collects the prize, so doubling doesn't change the field's own reward.
        thrown.reward = std::make_shared<SingleReward>(field.reward->Source());
        for (int i = 0; i < times; i++) thrown.reward->AddReward(*field.reward);
    }
    // Currency is recorded in units, including the doubling. Items and bonuses count once per
    // landing, even when boosted.
    if (const auto kind = field.Kind())
        store[*kind] += std::holds_alternative<CurrencyType>(*kind) ? field.Amount() * times : 1;
    return thrown;
}

void DescribeBoardRules() {
    // The stored keys of bonuses consist of these names, as in Game.GameEvents.BonusType:FreeRoll.
    // After renaming one, KindOf() would reject the counts stored under the old name.
    Enumeration<BonusType> bonus("Game.GameEvents.BonusType");
    bonus.value("Undefined", BonusType::Undefined);
    bonus.value("FreeRoll", BonusType::FreeRoll);
    bonus.value("RewardBoost", BonusType::RewardBoost);
}

}  // namespace Game::GameEvents
