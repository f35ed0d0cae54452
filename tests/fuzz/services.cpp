// Data from outside services: the backend, the web store, and links made by anybody.
#include "engine/services/account/leaderboard.h"
#include "engine/services/payments/web_store_account.h"
#include "engine/services/tournaments/match.h"
#include "game/bots/match_bot.h"
#include "game/cloud_save/saved_garden.h"
#include "game/events/board_game/board_rules.h"
#include "game/links/game_deeplink_handler.h"
#include "game/tournaments/gift_track.h"
#include "platform/digests/digests.h"
#include "platform/types/json.h"
#include "tests/fuzz/fuzz.h"
#include "tests/fuzz/played_game.h"

using namespace Game;

namespace {

// Fixed, so that results don't depend on the day of the run.
const DateTime now = DateTime::FromUnix(1'700'000'000);

// Reads a value and writes it again. The text isn't checked; the point is that neither step
// crashes on odd but accepted content.
template <class T>
void Fill(const Json& json) {
    T value{};
    FillFromJson(value, json);
    ToJson(value);
}

// The response describes the tournament. The match made from it is written as JSON and read back,
// so the game's own output goes through the reader as well.
void EnterTournament(const Json& json) {
    const Tournament tournament("event", json);
    Match match;
    match.Initialize("match", "", tournament, {});
    match.MergeScores();
    Fill<Match>(Json::Parse(ToJson(match)));
}

void StoredMatch(const Json& json) {
    Match match;
    FillFromJson(match, json);
    match.ScoreSent(5);
    match.MergeScores();
    // After one score is sent and the rest are merged, at most one may still be waiting.
    Insist(match.ScoresToSubmit.size() < 2);
}

void Table(const Json& json) {
    const Leaderboard table(json);
    // A current player without rows would be a contradiction.
    Insist(!table.CurrentPlayer || !table.Items.empty());
}

// The pace is fixed and only the stored state of the bot comes from outside. Half of the units
// made so far are then registered as used.
void MadeUpPlayer(const Json& json) {
    constexpr BotPace pace{"et", "pts", 1.8f, 4, true};
    MatchBot bot(pace, json);
    Insist(bot.UpdatePlayTime(now).ticks >= 0);
    bot.RegisterUse(now, bot.UnitsMade(now) / 2);
    bot.ToJson();
}

void Gifts(const Json& json) {
    GiftTrack track;
    const std::string text = json["gifts"].ToText();
    // The waypoints are set first, then the stored progress is read on top of them, so the two may
    // contradict each other when the gifts are taken.
    track.SetWaypoints(ReadWaypoints(digests::Base64(text)));
    FillFromJson(track, json["track"]);
    track.Add(20);
    track.Reach();
    track.GetWaypointProgress();
    track.GetHandledWaypointProgress();
    track.TakeAll();
}

void Picnic(const Json& json) {
    const auto state = GameEvents::BoardState::FromJson(json.ToText());
    Insist(state.FieldIndex() >= 0);
    const std::string written = state.ToJson();
    // Compares two written texts and not the input, which may be spaced or ordered differently.
    Insist(GameEvents::BoardState::FromJson(written).ToJson() == written);
    // Whatever the state, a roll on 24 default fields must be a number on a die.
    const int rolled = GameEvents::ChooseRoll(std::vector<GameEvents::BoardField>(24), state, {});
    Insist(rolled >= 1 && rolled <= 6);
}

void Save(const Json& json) {
    // Without a garden in the response there is nothing to compare. A missing ltv counts as 0.
    if (const auto garden = SavedGarden::FirstIn(json))
        ReplacesGarden({5, 5}, {garden->ltv.value_or(0), garden->level}, false);
}

// The order is part of the input format: byte 10 selects 10 % 9 = 1, StoredMatch. Moving or
// inserting entries changes what stored findings test.
constexpr void (*readers[])(const Json& json) = {
    EnterTournament, StoredMatch,  Table, Fill<LeaderboardRecords>, Fill<LeaderboardPlayer>, Save,
    Gifts,           MadeUpPlayer, Picnic};

}  // namespace

// The first byte selects the service, the others are its response.
static const FuzzTarget answerTarget("answer", [](std::string_view bytes) {
    TheGame();
    if (bytes.empty()) return;
    // An exception is a proper way to reject a response; only a crash or a failed Insist is a
    // finding.
    try {
        readers[static_cast<uint8_t>(bytes[0]) % std::size(readers)](Json::Parse(bytes.substr(1)));
    } catch (const std::exception&) {
    }
});

static const FuzzTarget linkTarget("link", [](std::string_view bytes) {
    TheGame();
    // Set before each link is made, so every input is read under the same code.
    Deeplink::UseCode(R"({"payload_mask":90,"check_seed":1})");
    const Deeplink link{std::string(bytes)};
    if (const auto gift = Gift::TryCreate(link)) {
        // A gift that is created at all must contain something.
        Insist(!gift->Reward->IsEmpty());
        gift->IsValidFor("ann");
    }
    if (link.IsValid()) Reward(link.Data(), "link").ToString();
    (void)WebStoreToken::Read(bytes);
    (void)ReadWaypoints(std::string(bytes));
});
