/*
 * Runs a match against bots: creates or restores its players, adds to the bots' scores as time
 * passes, and steers their speed by how the real player does. Initialize() creates the rows, and
 * Restore() rebuilds the table from them after the match was read from JSON. UpdateLocalScores()
 * then does the regular work: it adjusts the factors, counts each bot's units by the rule of the
 * derived class, ranks everyone and saves. Finish() removes the rows and releases the activity
 * inspector.
 */
#include "game/bots/match_local.h"

#include <cmath>
#include <ranges>

#include "engine/core/container.h"
#include "engine/database/data_requester.h"
#include "engine/logging/logger.h"
#include "engine/ui/console/commands.h"
#include "game/analytics/player_activity.h"
#include "game/bots/local_match_db_access.h"
#include "game/bots/random_name_gen.h"
#include "game/economy/lifetime_value.h"
#include "game/economy/player_game.h"
#include "game/rewards/reward.h"
#include "game/shop/bank_manager.h"
#include "platform/base/texts.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace Game {

namespace {

// Messages begin with the name of the match's class.
VortaLog LogOf(const MatchLocalAbstract& match) { return LogManager::GetLogger(ClassName(typeid(match))); }

// Holds the matches that exist now, without owning them, for the console command. The constructor
// adds a match and the destructor removes it.
std::vector<const MatchLocalAbstract*>& AllMatches() {
    static std::vector<const MatchLocalAbstract*> all;
    return all;
}

}  // namespace

// Random names in the styles that players choose. Some keep the default name.
struct MatchLocalAbstract::Names {
    std::string unnamed = Container::Get<IPlayerGame>()->DefaultName();
    RandomNameGen people;

    std::string Any() const {
        Random& random = TheEnvironment().random;
        // One draw splits into 10% default names, 50% first names, 20% last names and 20% full
        // names.
        const float kind = random.Value();
        if (kind < 0.1f) return unnamed;
        const NameFormat format = kind < 0.6f ? NameFormat::First : kind < 0.8f ? NameFormat::Last : NameFormat::Full;
        std::string name = people.Generate(random.Value() <= 0.7f ? Sex::Female : Sex::Male, format);
        if (format == NameFormat::Last && random.Value() < 0.08f) name = "_" + name + "_";
        if (format == NameFormat::Full) {
            constexpr size_t maxLength = 12;
            // Cuts a long full name to the first name and an initial: "Margaret Johnson" becomes
            // "Margaret J". This must come before the space may be replaced, since it searches for
            // it.
            if (name.size() > maxLength) name.resize(name.find(' ') + 2);
            if (random.Value() < 0.1f) std::ranges::replace(name, ' ', '_');
        }
        if (random.Value() < 0.3f) return InLowerCase(name);
        return name;
    }
};

MatchLocalAbstract::MatchLocalAbstract(const BotPace& pace, std::string gameEventName)
    : pace_(&pace), gameEventName_(std::move(gameEventName)) {
    AllMatches().push_back(this);
    // A static local runs this once, when the first match is created, however many follow.
    [[maybe_unused]] static const bool isRegistered = [] {
        auto& commands = Console::TheCommands();
        commands.MarkStatic<MatchLocalAbstract>("bots", "Logs all bots; s: sessions per day, sd: minutes per session",
                                                LogBots);
        commands.RegisterCommands(typeOf<MatchLocalAbstract>);
        return true;
    }();
}

MatchLocalAbstract::~MatchLocalAbstract() { std::erase(AllMatches(), this); }

void MatchLocalAbstract::LogBots() {
    if (AllMatches().empty()) return LogInfo("There is no match against bots");
    for (const MatchLocalAbstract* match : AllMatches()) {
        // A match that was neither begun nor restored has no table yet.
        if (!match->players_) continue;
        // Goes from the worst to the best, so the leader is logged last.
        for (const Player* player : match->players_->Items() | std::views::reverse)
            LogOf(*match).Info(player->ToString());
    }
}

// --- Players

void MatchLocalAbstract::Initialize(const std::string& id, const std::string& metadata, const Tournament& tournament,
                                    const PlayerAttributes& attributes) {
    Match::Initialize(id, metadata, tournament, attributes);
    // The tournament's start is divided by 1000 to get from milliseconds to seconds.
    Begin(DateTime::FromUnix(tournament.DateStart / 1000));
}

LeaderboardLocalPlayer MatchLocalAbstract::MakeBot(int64_t dbId, const Names& names, DateTime start) const {
    constexpr double maxDelay = 6 * 3600;  // seconds; most join early
    std::string name = names.Any();
    // The fourth power pushes most delays towards zero: a random value of 0.5 gives 0.0625 * 21600
    // = 1350 seconds, so half of the bots start within 22.5 minutes.
    const double delay = std::pow(TheEnvironment().random.Value(), 4) * maxDelay;
    return {dbId, std::move(name), MatchBot(*pace_, start + TimeSpan::Seconds(delay))};
}

void MatchLocalAbstract::Begin(DateTime start) {
    const Names names;
    std::vector<Player> players;
    for (const auto& row : LocalMatchDbAccess::CreatePlayers(gameEventName_, playersNumber_)) {
        // The last of the requested rows goes to the real player, and those before it to bots.
        if (std::ssize(players) < playersNumber_ - 1)
            players.push_back(MakeBot(row.DbId, names, start));
        else
            players.emplace_back(row.DbId, Container::Get<IPlayerGame>()->Name(), std::nullopt);
    }
    players_ = std::make_shared<LeaderboardLocal>(std::move(players));
    players_->Save();
}

void MatchLocalAbstract::Restore() {
    const VortaLog log = LogOf(*this);
    const auto rows = LocalMatchDbAccess::GetPlayers(gameEventName_);
    // A wrong number is only logged; the match goes on with the rows there are.
    if (std::ssize(rows) != playersNumber_)
        log.Error("Serialized number of players ({}) not equal with Match size ({})!", rows.size(), playersNumber_);
    std::vector<Player> players;
    int lost = 0;
    for (const auto& [dbId, data] : rows) {
        try {
            // Malformed text throws, and the row is left out without losing the rest of the match.
            players.emplace_back(dbId, data, *pace_);
        } catch (const std::runtime_error&) {
            lost++;
            continue;
        }
        // The first row of the real player is kept. Any further one is turned into a bot that
        // starts now, because the table needs exactly one real player.
        if (!players.back().IsPlayer() || std::ranges::count_if(players, &Player::IsPlayer) == 1) continue;
        log.Error("Player's entry is duplicated!");
        players.back() = MakeBot(dbId, Names(), TheEnvironment().UtcNow());
    }
    if (lost > 0) log.Error("{} entries of local player's data are null!", lost);
    if (std::ranges::none_of(players, &Player::IsPlayer)) {
        log.Error("Player's entry is missing!");
        // Asks for one row more than were read, such as 21 after 20, and takes the last for the
        // real player.
        const auto withNew = LocalMatchDbAccess::CreatePlayers(gameEventName_, static_cast<int>(rows.size()) + 1);
        players.emplace_back(withNew.back().DbId, Container::Get<IPlayerGame>()->Name(), std::nullopt);
    }
    players_ = std::make_shared<LeaderboardLocal>(std::move(players));
    // Writes replaced and added players, which are marked as changed, along with those whose rank
    // has moved.
    players_->Save();
}

Leaderboard MatchLocalAbstract::GetLeaderboard() const { return players_ ? players_->Shown() : Leaderboard(); }

void MatchLocalAbstract::SubmitScore(int64_t score) {
    // `score` is added to what the player has; it isn't the new total.
    players_->SetPlayerScore(players_->CurrentPlayer()->ScoreWith(score));
    // Saving comes before the report, so if it throws, ScoreSent() isn't reached.
    players_->Save();
    ScoreSent(score);
}

// --- Scores

bool MatchLocalAbstract::LateInit() {
    const auto activities = Container::Find<IPlayerActivityInspector>();
    const auto shop = Container::Find<IBankManager>();
    purchases_ = Container::Find<ILtvHelper>();
    // These services may not be there yet. UpdateLocalScores() tries again at its next call.
    if (!activities || !shop || !purchases_) return false;
    activity_ = activities->GetInspector(gameEventName_, true);

    constexpr const char* sku = "diamonds.1_99";
    constexpr int defaultDiamonds = 90;
    const auto product = shop->FindStoreProduct(sku);
    // The diamonds of this product set the weekly spending that AdjustPace() compares the player
    // with. If they can't be found, a fixed amount keeps that comparison meaningful.
    weeklyDiamonds_ = product ? product->Reward().AmountOf(CurrencyType::Diamonds) : 0;
    if (weeklyDiamonds_ > 0) return true;
    LogOf(*this).Error("Diamonds or product key '{}' not found!", sku);
    weeklyDiamonds_ = defaultDiamonds;
    return true;
}

bool MatchLocalAbstract::UpdateLocalScores(DateTime currentTime) {
    if (!isReady_ && !LateInit()) return false;
    isReady_ = true;
    // Comes before the counting, so the new factors apply to this update already. It works with
    // the ranks from the previous one.
    AdjustPace(currentTime);
    // Some matches count unit by unit, which would take minutes or never end after a script has set a large factor.
    constexpr double maxUnits = 1e7;
    for (Player& player : players_->LocalPlayers()) {
        if (player.IsPlayer()) continue;
        const double made = player.Bot->UnitsMade(currentTime) * player.Factor;
        // The negation also skips a bot whose result is NaN.
        if (!(made < maxUnits)) continue;
        const auto gain = Count(player, made);
        // A gain that leaves the bot below the minimum is dropped without RegisterUse(), so the
        // same time counts again later, until the total is enough to join.
        if (!gain || player.ScoreWith(gain->points) < minScoreToJoin_) continue;
        player.SetScore(player.ScoreWith(gain->points));
        player.Bot->RegisterUse(currentTime, gain->remainder);
        player.IsChanged = true;
    }
    // Must follow the loop, since the new scores and the bots that have just joined aren't ranked
    // yet.
    players_->Update();
    players_->Save();
    return true;
}

// From the second day on, some bots adopt the player's speed: those ahead of a player who is a beginner, spends a lot
// or is far behind, and those right behind a leader who spends little.
void MatchLocalAbstract::AdjustPace(DateTime now) {
    constexpr double week = 604800;
    const Player& player = *players_->CurrentPlayer();
    // Leaves the factors alone on the first day, and while the player has no points to derive a
    // speed from.
    if (now - activity_->StartTime() <= TimeSpan::Days(1) || player.Score <= 0) return;
    // NaN before any time was played, and then all comparisons with it are false.
    const double spent = static_cast<double>(activity_->SpentDiamonds()) / activity_->PlayTime().TotalSeconds();
    // Both values are diamonds per second: 90 a week makes about 0.00015.
    const double expected = weeklyDiamonds_ / week;
    const int last = player.Rank - 2;  // index of the player right ahead
    const int all = static_cast<int>(players_->LocalPlayers().size());
    if (player.Rank == 1) {
        constexpr float slow = 2;  // seconds per item
        constexpr int followers = 3;
        const bool hasPaid = purchases_->HasPurchase();
        // A leader who has made a purchase and doesn't spend less than expected gets no faster
        // followers.
        if (!(spent < expected) && hasPaid) return;
        const int count = static_cast<int>(players_->Items().size());
        // Covers indexes 1 to 3, the ranks 2 to 4, or fewer in a short table. If the player is
        // alone, the range is empty. The speed is doubled only for a leader without a purchase
        // whose items rate is above the limit.
        SetFactors(std::min(followers, count - 1), 1, !hasPaid && activity_->GetItemsRate() > slow ? 2 : 1);
    } else if (spent >= expected || beginnersHelp_) {
        SetFactors(last, 0, 1);
    } else if (player.Rank > all / 2) {
        // Of 20 players with the real one at rank 15, the bots at indexes 13 to 7 adopt the
        // player's speed, and the top seven return to their own.
        SetFactors(last, all / 3 + 1, 1);
        ResetFactors(all / 3, 0);
    } else {
        ResetFactors(last, 0);
    }
}

void MatchLocalAbstract::SetFactors(int worst, int best, double multiplier) {
    const auto score = static_cast<double>(players_->CurrentPlayer()->Score);
    for (int i = worst; i >= best; i--) {
        Player& other = *players_->Items()[i];
        // The ratio of the scores stands for the ratio of speeds: against a player with 300
        // points, a bot with 600 gets 0.5. It replaces the old factor. A bot without points is
        // skipped to avoid dividing by zero.
        if (other.Score != 0) other.SetFactor(score / static_cast<double>(other.Score) * multiplier);
    }
}

void MatchLocalAbstract::ResetFactors(int worst, int best) {
    for (int i = worst; i >= best; i--) players_->Items()[i]->SetFactor(1);
}

void MatchLocalAbstract::Finish() {
    LocalMatchDbAccess::RemovePlayers(gameEventName_);
    // Without an inspector, scores were never prepared, and removing the rows was all there was to
    // do.
    if (!activity_) return;
    activity_->SendAnalytics();
    Container::Get<IPlayerActivityInspector>()->ReleaseInspector(activity_);
    activity_ = nullptr;
    // A later UpdateLocalScores() has to fetch an inspector again before it can use one.
    isReady_ = false;
}

void MatchLocalAbstract::Describe() {
    Class<MatchLocalAbstract> c("Game.MatchLocalAbstract");
    c.bases<Match>();
    c.field("GameEventName", &MatchLocalAbstract::gameEventName_).json("ge_name");
    c.field("PlayersNumber", &MatchLocalAbstract::playersNumber_).json("pl_num");
    c.field("BeginnersHelp", &MatchLocalAbstract::beginnersHelp_);
    c.field("MinScoreToJoin", &MatchLocalAbstract::minScoreToJoin_);
    c.property("Leaderboard", +[](const MatchLocalAbstract& match) { return match.players_; });
    c.method("UpdateLocalScores", &MatchLocalAbstract::UpdateLocalScores);
    // Has to run after the fields are read, since it finds the rows by the event's name and checks
    // them against the number of players.
    c.afterJson<&MatchLocalAbstract::Restore>();
}

}  // namespace Game
