/*
 * Turns the units that bots make into points, by a different rule for each event. The base class
 * calls LateInit() until it succeeds, then passes the units of each bot to Count(). Count()
 * returns the points with the units left over, or nothing if it is too early to count; the units
 * then go on collecting until a later call. The merge and endgame matches take their rules from
 * the game's resources in LateInit(), while the picnic needs SetFieldInfo().
 */
#include "game/bots/match_kinds.h"

#include <limits>

#include "engine/core/container.h"
#include "engine/database/after_commit.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/orders/auto_tasks.h"
#include "game/orders/tasks.h"
#include "game/rewards/reward.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace Game {

namespace {

constexpr BotPace itemsPace{"sit", "ps", 2, 4, false};
constexpr BotPace mergesPace{"mt", "ps", 2, 4, false};
// Tickets are whole, so both the units and the remainder are rounded.
constexpr BotPace ticketsPace{"et", "pts", 1.8f, 4, true};

constexpr double maxValue = std::numeric_limits<int32_t>::max();

// Returns how many items of level 1 it takes to merge one of this level.
double Cost(int level) { return std::exp2(level - 1); }

// Returns the points that an order's reward brings in the endgame tournament.
int PointsIn(const Reward& reward, const std::string& tournament) {
    // The first currency item that fits decides, either by the event's name or by its type; later
    // ones aren't added.
    for (const auto& item : reward.GetFilteredItems<RewardItemGameEventCurrency>())
        if (item->EventName == tournament || item->EventType == GameEventType::EndgameTournament) return item->Value;
    return 0;
}

}  // namespace

// --- Merge tournament

MTMatchLocal::MTMatchLocal(std::string gameEventName) : MatchLocalAbstract(itemsPace, std::move(gameEventName)) {}

bool MTMatchLocal::LateInit() {
    const auto resources = Container::Find<MergeGames::IMergeGameResourceManager>();
    // A failed attempt returns before the chains are touched, so it can be repeated.
    if (!resources || !MatchLocalAbstract::LateInit()) return false;
    int hardest = 0;
    for (const auto& [name, chain] : resources->Settings()->ChainsInfo) {
        if (chain->Type != MergeGames::ChainType::Item || chain->Difficulty < 1) continue;
        chains_.push_back({chain->Difficulty, chain->Count});
        hardest = std::max(hardest, chain->Difficulty);
    }
    // For difficulties 1 and 3 the weights are 3 and 1. The hardest chain still gets 1, so it can
    // be chosen too.
    for (const Chain& chain : chains_) weights_.push_back(hardest - chain.difficulty + 1);
    return true;
}

// A merge of two items of a level gives 2^(0.7 * level) / 10 points, doubled for each step of difficulty.
std::optional<MatchLocalAbstract::Gain> MTMatchLocal::Count(const Player&, double items) {
    // Nothing can be merged from fewer than two items. They are kept for the next call.
    if (items < 2) return {};
    Random& random = TheEnvironment().random;
    double points = 0;
    // Each round builds one item of a random chain and pays for it with items of level 1, until
    // the rest can't pay for the level that was drawn.
    for (bool isLast = false; !isLast;) {
        const int index = random.Weighted(weights_);
        if (index < 0) return {};
        const auto [difficulty, levels] = chains_[index];
        // Short chains are merged to their end; in longer ones the level is drawn between this
        // minimum and the last level, inclusive.
        const int low = difficulty < 3 ? 4 : 3;
        int level = levels <= low ? levels : random.Range(low, levels + 1);
        // The rest only suffices for a lower level.
        isLast = Cost(level) > items;
        // With 10 items left and level 5 drawn, which costs 16, log2(20) is cut to level 4. That
        // costs 8 and leaves 2 as the remainder.
        if (isLast) level = items >= 1 ? static_cast<int>(std::log2(2 * items)) : 0;
        // One item of `level` takes 2^(level - 1 - k) merges of level k. For level 4 and
        // difficulty 1, the merges of levels 3, 2 and 1 add about 8.6 + 10.6 + 13.0 = 32.1, which
        // makes 3 points after scaling.
        for (int k = level - 1; k >= 1; k--) points += std::exp2(difficulty + 0.7 * k + (level - 1 - k));
        if (level > 0) items -= Cost(level);
    }
    points *= 0.1;
    // Written as a negation so that NaN is turned down as well as a sum that is too large.
    if (!(points < maxValue)) return {};
    return Gain{static_cast<int64_t>(points), items};
}

void MTMatchLocal::Describe() {
    Class<MTMatchLocal> c("Game.MTMatchLocal");
    c.bases<MatchLocalAbstract>();
}

// --- Endgame tournament

EGTMatchLocal::EGTMatchLocal(std::string gameEventName) : MatchLocalAbstract(mergesPace, std::move(gameEventName)) {}

bool EGTMatchLocal::LateInit() {
    using namespace MergeGames;
    const auto resources = Container::Find<IMergeGameResourceManager>();
    if (!resources || !resources->Orders()) return false;
    EndlessTaskGenerator* generator = nullptr;
    // If there are several such generators, the last one is used.
    for (const auto& candidate : resources->Orders()->Generators())
        if (auto* endless = dynamic_cast<EndlessTaskGenerator*>(candidate.get())) generator = endless;
    if (!generator || !MatchLocalAbstract::LateInit()) return false;

    std::vector<std::shared_ptr<EndlessTask>> tasks;
    generator->CreateTasksList(tasks);
    for (const auto& task : tasks) {
        Order order{};
        // An item of level 4 counts as 8 units, the same measure by which Count() spends them.
        for (const auto& item : task->Items) order.merges += Cost(item->Level);
        if (task->Reward()) order.points = PointsIn(*task->Reward(), GameEventName());
        if (order.merges > 0) orders_.push_back(order);  // an order without items could be filled for ever
    }
    return true;
}

std::optional<MatchLocalAbstract::Gain> EGTMatchLocal::Count(const Player& player, double merges) {
    if (orders_.empty()) return {};
    const int count = static_cast<int>(orders_.size());
    // A bot starts at a random order and goes on from there in later calls, since `next` refers to
    // the stored index. The key is the player's address, which is stable while the table exists.
    // The index isn't saved, so a restored match draws a new start.
    size_t& next = next_.try_emplace(&player, TheEnvironment().random.Range(0, count)).first->second;
    int64_t points = 0;
    // With orders of 8 and 20 merges, a bot that has 30 and is at the first one fills both and
    // keeps 2. The loop ends because LateInit() admits only orders that cost something.
    for (; orders_[next].merges <= merges; next = (next + 1) % count) {
        merges -= orders_[next].merges;
        points += orders_[next].points;
    }
    if (points == 0) return {};
    return Gain{points, merges};
}

void EGTMatchLocal::Describe() {
    Class<EGTMatchLocal> c("Game.EGTMatchLocal");
    c.bases<MatchLocalAbstract>();
}

// --- Picnic

BGMatchLocal::BGMatchLocal(std::string gameEventName) : MatchLocalAbstract(ticketsPace, std::move(gameEventName)) {}

void BGMatchLocal::Initialize(DateTime startTime) {
    // Creating the rows can throw, and then no join event is sent.
    Begin(startTime);
    AnalyticsEvent event("tournament_join");
    SendAfterCommit(event.AddAttribute("entity_name", GameEventName()));
}

void BGMatchLocal::Finish() {
    // Without a current player there is no rank to report, and only the common clean-up runs.
    if (const auto player = GetLeaderboard().CurrentPlayer) {
        AnalyticsEvent event("tournament_end");
        event.AddAttribute("entity_name", GameEventName());
        SendAfterCommit(event.AddMetric("rank", player->Rank));
    }
    MatchLocalAbstract::Finish();
}

std::optional<MatchLocalAbstract::Gain> BGMatchLocal::Count(const Player&, double tickets) {
    constexpr float minRolls = 5;  // rolls
    int pointsCells = 0;
    for (const auto& [points, count] : field_.pointsCells) pointsCells += count;
    // Until SetFieldInfo() has provided a board, the bots gain nothing and their tickets are kept.
    if (field_.rollPrice <= 0 || field_.totalCells <= 0 || pointsCells <= 0) return {};
    const auto price = static_cast<float>(field_.rollPrice);
    // Rolls can be fractional: 57 tickets at a price of 10 are 5.7 rolls, enough for the minimum
    // of 5.
    const float rolls = std::trunc(static_cast<float>(tickets)) / price;
    if (rolls < minRolls) return {};
    const float share = static_cast<float>(pointsCells) / static_cast<float>(field_.totalCells);
    int64_t gained = 0;
    float remainder = 0;
    for (const auto& [points, count] : field_.pointsCells) {
        // With 12 rolls on 24 fields, of which 6 give 5 points and 3 give 20, the hits are 3 and
        // 1.5. The latter is rounded to 2, so the gain is 15 + 40 = 55 and the remainder is -0.5
        // hits.
        const float hits = rolls * share * static_cast<float>(count) / static_cast<float>(pointsCells);
        const float wholeHits = std::nearbyint(hits);
        gained += static_cast<int64_t>(wholeHits) * points;
        remainder += hits - wholeHits;
    }
    if (gained == 0) return {};
    // Converts hits back into tickets. In the example, at a price of 10, -0.5 / 0.375 * 10 is
    // about -13.3, a debt that reduces what the bot's next tickets bring.
    return Gain{gained, remainder / share * price};
}

void BGMatchLocal::Describe() {
    Class<FieldInfoStruct> field("Game.FieldInfoStruct");
    field.property("rollPrice", &FieldInfoStruct::rollPrice);
    field.property("totalCells", &FieldInfoStruct::totalCells);
    field.property("pointsCells", +[](const FieldInfoStruct& field) {
        std::vector<Point> cells;
        for (const auto& [points, count] : field.pointsCells) cells.emplace_back(points, count);
        return cells;
    });
    Class<BGMatchLocal> c("Game.BGMatchLocal");
    c.bases<MatchLocalAbstract>();
}

}  // namespace Game
