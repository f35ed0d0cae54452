// The prizes for each rank of a match. The service sends them as links, each for a range of ranks.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/services/tournaments/match.h"
#include "game/rewards/loot_box.h"
#include "game/rewards/reward.h"

namespace Game {

// Return null for a link without a reward, and log an error if it is malformed. `source` is reported to analytics.
std::shared_ptr<Reward> RewardOf(const std::string& link, const std::string& source);
std::shared_ptr<LootBox> LootBoxOf(const std::string& link, const std::string& source);  // "lootboxtype" is its type

// Sorts the prizes by rank and closes gaps between them. Logs an error for each gap or overlap.
void CloseGaps(std::vector<PrizeBundle>& prizes);

template <class T>
class RankPrizes {
  public:
    using Reader = std::shared_ptr<T> (*)(const std::string& link, const std::string& source);
    RankPrizes(Match& match, const std::string& source, Reader read) {
        CloseGaps(match.Prizes);
        std::map<std::string, std::shared_ptr<T>> cache;
        for (const auto& [link, from, to] : match.Prizes) {
            if (!cache.contains(link)) cache[link] = link.empty() ? nullptr : read(link, source);
            prizes_.push_back({from, to, cache[link]});
        }
    }
    std::shared_ptr<T> GetReward(int rank) const {  // null if none
        for (const auto& [from, to, reward] : prizes_)
            if (from <= rank && rank <= to) return reward;
        return nullptr;
    }

  private:
    struct Prize {
        int from, to;
        std::shared_ptr<T> reward;
    };
    std::vector<Prize> prizes_;
};

}  // namespace Game
