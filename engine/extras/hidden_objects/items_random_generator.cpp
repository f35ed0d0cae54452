/*
 * Draws random names from a list, either evenly or by difficulty. For the latter, names are
 * grouped by rounded difficulty, and TakeMix() serves each request from the nearest suitable
 * groups through Take(). Names are moved out of their group when drawn, so later requests see only
 * what is left.
 */
#include "engine/extras/hidden_objects/items_random_generator.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

using Names = ItemsRandomGenerator::Names;

// Appends to the target and returns how many names were moved, which is less than the count if the
// source runs out.
int Take(Names& source, Names& target, int count) {
    const int size = static_cast<int>(source.size());
    if (count < 1) return 0;
    if (count >= size) {
        // Takes everything in its present order, without using random numbers. The exchange leaves
        // the source truly empty instead of full of moved-from strings.
        std::ranges::move(std::exchange(source, {}), std::back_inserter(target));
        return size;
    }
    for (int i = 0; i < count; ++i) {
        // The range shrinks with the list, so no entry is drawn twice.
        const auto chosen = source.begin() + TheEnvironment().random.Range(0, static_cast<int>(source.size()));
        target.push_back(std::move(*chosen));
        source.erase(chosen);
    }
    return count;
}

// Returns how many names are still missing.
int TakeMix(std::map<int, Names>& levels, Names& target, int missing, const ItemsRandomGenerator::Mix& mix) {
    for (const auto& [level, count] : mix) {
        int wanted = std::min(count, missing);
        const auto takeFrom = [&](Names& names) {
            const int taken = Take(names, target, wanted);
            wanted -= taken;
            missing -= taken;
        };
        // The first level above the wanted one. The search goes down from the wanted level to the
        // easiest, then up from here. With 2 names at level 1, 1 at level 3 and 4 at level 5, a
        // request for 4 at level 3 takes 1, then 2 from level 1, then 1 from level 5.
        const auto harder = levels.upper_bound(level);
        for (auto i = harder; i != levels.begin();) takeFrom((--i)->second);
        for (auto i = harder; i != levels.end(); ++i) takeFrom(i->second);
        if (wanted > 0) break;  // no names are left
    }
    return missing;
}

}  // namespace

void ItemsRandomGenerator::FillListWithRandomItems(Names source, Names& target, int count, int defaultDifficulty,
                                                   const Mix& mix) const {
    // Without any wish for a difficulty, the difficulties aren't even computed.
    if (defaultDifficulty < 0 && mix.empty()) {
        Take(source, target, count);
        return;
    }
    std::map<int, Names> levels;
    for (std::string& name : source) {
        constexpr float highest = 1e9f;
        const float level = difficultyOf_(name) + 0.5f;
        // Rounds to the nearest level: 2.4 gives 2 and 2.5 gives 3. Negative values and NaN fail
        // the comparison and give 0, and the upper limit keeps the conversion within the range of
        // int.
        levels[level > 0 ? static_cast<int>(std::min(level, highest)) : 0].push_back(std::move(name));
    }
    const int missing = TakeMix(levels, target, count, mix.empty() ? Mix{{defaultDifficulty, count}} : mix);
    // Fills up what the mix didn't ask for. With a count of 10 and a mix of 3 and 5 names, 2 are
    // still missing; they are sought from the default difficulty, or from level 0 if that is
    // negative. If the names have run out, the target stays shorter.
    if (missing > 0) TakeMix(levels, target, missing, {{std::max(defaultDifficulty, 0), missing}});
}

void ItemsRandomGenerator::Describe() {
    Class<ItemsRandomGenerator> c("DeduzUrazod.HiddenObjects.ItemsRandomGenerator");
    c.constructor<Func<float, std::string>>();
    // Returns the names, since scripts can't create lists to fill.
    c.method("FillListWithRandomItems", +[](const ItemsRandomGenerator& generator, Names source, int count,
                                            std::optional<int> defaultDifficulty, const std::optional<Mix>& mix) {
        Names chosen;
        // A script that omits both the difficulty and the mix gets an even draw, because -1 and an
        // empty mix lead to the first branch.
        generator.FillListWithRandomItems(std::move(source), chosen, count, defaultDifficulty.value_or(-1),
                                          mix.value_or(Mix()));
        return chosen;
    });
}

}  // namespace DeduzUrazod
