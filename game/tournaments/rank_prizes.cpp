/*
 * Turns reward links into prizes, either a plain reward or a loot box, and makes the rank ranges
 * of a prize list continuous. Both kinds of prize pass through RewardLink() first, and null stands
 * for a link that gives no usable prize.
 */
#include "game/tournaments/rank_prizes.h"

#include "engine/core/parsing.h"
#include "engine/logging/logger.h"
#include "game/links/deeplink.h"

namespace Game {
namespace {

const auto rewardsLog = LogManager::GetLogger("TournamentRewardProviderReward"),
           lootBoxesLog = LogManager::GetLogger("TournamentRewardProviderLootBox");

std::optional<Deeplink> RewardLink(const std::string& link, const VortaLog& log) {
    Deeplink read(link);
    // An invalid link gives no result without an error from here; a valid one of another type is
    // logged.
    if (!read.IsValid()) return {};
    if (read.Type() == DeeplinkType::Reward) return read;
    log.Error("Expected Reward type of deeplink");
    return {};
}

}  // namespace

std::shared_ptr<Reward> RewardOf(const std::string& link, const std::string& source) {
    const auto read = RewardLink(link, rewardsLog);
    if (!read) return nullptr;
    auto reward = std::make_shared<Reward>(read->Data(), source);
    return reward->IsEmpty() ? nullptr : reward;
}

std::shared_ptr<LootBox> LootBoxOf(const std::string& link, const std::string& source) {
    constexpr const char* kind = "lootboxtype";
    const auto read = RewardLink(link, lootBoxesLog);
    if (!read) return nullptr;
    auto data = read->Data();
    // The rest of the data is read as the contents of the box, so the box's type must not be among
    // it. The link itself still has it for the lookup below.
    data.erase(kind);
    auto reward = std::make_shared<Reward>(data, "");
    if (reward->IsEmpty()) return nullptr;
    const auto name = read->GetText(kind);
    if (!name) {
        lootBoxesLog.Error("'lootboxtype' is not defined!");
        return nullptr;
    }
    LootBoxType type{};
    // The type may be given as a number or by name. A number is taken as it is, which leaves its
    // check to IsValid() at the end.
    if (int number = 0; Utils::Int32TryParseFast(*name, number))
        type = static_cast<LootBoxType>(number);
    else if (!Value(*name).TryTo(type)) {
        lootBoxesLog.Error("Invalid 'lootboxtype'!");
        return nullptr;
    }
    auto box = std::make_shared<LootBox>(type, std::move(reward), source);
    return box->IsValid() ? box : nullptr;
}

// Moves only the start of a range: 1-1 and 3-5 become 1-1 and 2-5, while the overlapping 1-3 and
// 2-5 become 1-3 and 4-5.
void CloseGaps(std::vector<PrizeBundle>& prizes) {
    std::ranges::stable_sort(prizes, {}, &PrizeBundle::rankFrom);
    // 64 bits, because the rank after INT32_MAX doesn't fit into an int.
    int64_t expected = 1;
    for (auto& prize : prizes) {
        if (prize.rankFrom != expected) {
            rewardsLog.Error("CreatePrizesList. Incorrect reward sequence for ranks [{}-{}]. Expect from rank {}",
                             prize.rankFrom, prize.rankTo, expected);
            prize.rankFrom = static_cast<int>(std::min<int64_t>(expected, INT32_MAX));
        }
        expected = int64_t{prize.rankTo} + 1;
    }
}

}  // namespace Game
