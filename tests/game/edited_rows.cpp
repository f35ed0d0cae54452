// Replaces random values in a player's database, then starts the game on it and plays. The game may log errors, but
// must keep responding.
//
//   PONDRA_EDITS=2000 sets the number of starts, PONDRA_SEED=7 the first seed.
#include <doctest/doctest.h>

#include <cctype>

#include "engine/core/container.h"
#include "engine/database/sqlite_connection.h"
#include "game/events/game_event_info.h"
#include "platform/app/step_player.h"
#include "platform/files/files.h"
#include "tests/game/full_game.h"
#include "tests/logged.h"
#include "tests/number_from.h"
#include "tests/stored_values.h"

using namespace Game;
using db::Query;

namespace {

// Switches on all live events.
void SwitchEventsOn() {
    for (const char* event :
         {"piggy_bank", "event_golden_pass", "event_collect_rewards", "event_rewards_marathon", "event_ads_marathon",
          "event_merge_miner", "event_boardgame", "event_merge_tournament", "eg_tournament"})
        TheEnvironment().remote[event] = R"({"active":1,"duration":3,"cadence":7,"limit1":50,"limit2":150})";
    TheEnvironment().remote["daily_tasks"] = R"({"active":1})";
}

// One run of the game on the data in a folder, from construction to destruction. Two of them must
// not overlap on one folder, since the test rewrites the database between runs.
class Playing {
  public:
    explicit Playing(const std::filesystem::path& folder) {
        DescribeProgram();
        // Events and the answer for dialogs are set before the app is built, so that it finds them
        // from its first frame on.
        SwitchEventsOn();
        TheEnvironment().answers["dialogs.Show"] = "\"Yes\"";
        app_.emplace(app::Options{.data = folder, .content = PONDRA_CONTENT, .isOffscreen = true}, game_);
        player_.emplace(*app_);
    }
    ~Playing() {
        // The player was built on the app, so it must go first. The Startup object is declared
        // before both and therefore outlives them.
        player_.reset();
        app_.reset();
    }
    void Do(const char* step, const std::string& rest) { player_->Play({0, step, rest}); }
    // Being alive isn't enough: the first cell of the board must also be in view, so a game that
    // is stuck on another screen counts as not playing.
    bool Plays() const { return !app_->IsQuitting() && app::FindVisible("cell_00"); }
    // Taps the button of each live event and closes its window.
    void LookAround() {
        for (const auto& event : Events().ActiveEvents()) {
            event->OnMainButtonClickAction();
            // Gives the window time to open, so that the back key closes it and doesn't reach the
            // screen below.
            Do("wait", "0.7");
            Do("key", "back");
        }
    }
    static const GameEvents::IGameEventsManager& Events() { return *Container::Get<GameEvents::IGameEventsManager>(); }

  private:
    Startup game_;
    // Optional, because the app can only be built in the constructor's body, after the environment
    // is prepared, and because the destructor chooses the order of the end.
    std::optional<app::App> app_;
    std::optional<app::StepPlayer> player_;
};

// Returns an edited text: mostly one number or word of it is replaced, sometimes all of it.
std::string Edited(std::string text, Random& random) {
    // Among these are a number just above the 32-bit range, both ends of the 64-bit range, one too
    // large for any integer type, broken and well-formed JSON of other types, and a byte that
    // can't occur in UTF-8.
    static constexpr const char* others[] = {"",
                                             "0",
                                             "-1",
                                             "1",
                                             "7",
                                             "99999",
                                             "2147483648",
                                             "-9223372036854775808",
                                             "9223372036854775807",
                                             "1e300",
                                             "null",
                                             "true",
                                             "[]",
                                             "{}",
                                             "\"x\"",
                                             "[1,2]",
                                             "{\"a\":1}",
                                             "x",
                                             "'",
                                             "\xff"};
    const std::string other = others[random.Range(0, static_cast<int>(std::size(others)))];
    // The cast is needed because isalnum is undefined for negative values, which a char above 127
    // can have. With the minus and the point, -1.5 counts as one word.
    const auto isWord = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '-' || c == '.'; };
    // An empty text has no word to replace, and Range(0, 0) below would have nothing to choose
    // from.
    if (text.empty() || random.Range(0, 4) == 0) return other;
    // From a random position the search goes right to the next word, then left to that word's
    // beginning. In {"a":15}, position 3 leads to the 1 at position 5, and the word ends before
    // position 7, so with -1 the result is {"a":-1}.
    size_t from = random.Range(0, static_cast<int>(text.size()));
    while (from < text.size() && !isWord(text[from])) ++from;
    while (from > 0 && isWord(text[from - 1])) --from;
    size_t to = from;
    while (to < text.size() && isWord(text[to])) ++to;
    // If no word follows the chosen position, from and to are both at the end, and the new value
    // is appended.
    return text.replace(from, to - from, other);
}

// Changes one to three values of the closed game's database and returns a list of the edits, which
// a failed check then prints.
std::string Edit(const std::filesystem::path& file, Random& random) {
    SqliteConnection connection;
    REQUIRE(connection.Open(file));
    // Static, so the list is read from the first file only and serves all later calls. This relies
    // on the caller restoring the same original before each call. The pointers in tables point
    // into this list, which stays unchanged.
    static const std::vector<StoredValue> values = ValuesIn(connection);
    std::map<std::string, std::vector<const StoredValue*>> tables;  // by table, so that each is edited equally often
    for (const StoredValue& value : values)
        if (value.table != "schema") tables[value.table].push_back(&value);
    std::string edits;
    for (int count = random.Range(1, 4); count > 0; --count) {
        // The map is sorted by name, so a seed picks the same tables every time. Choosing the
        // table first keeps a large table from taking nearly all edits.
        const auto& rows = std::next(tables.begin(), random.Range(0, static_cast<int>(tables.size())))->second;
        const StoredValue& edited = *rows[random.Range(0, static_cast<int>(rows.size()))];
        // SQL can't bind names of tables and columns as parameters, so they are put into the text.
        // The row is a position in the order of the keys: row 2 is read with OFFSET 2 and is the
        // third one.
        const auto old = connection.Read<std::string>(
            Query::Trusted(fmt::format("SELECT {1} FROM {0} ORDER BY {2} LIMIT 1 OFFSET {3}", edited.table,
                                       edited.column, edited.keys, edited.row)));
        // The outer optional is empty if no value was read, the inner one if it is null. Both are
        // treated as an empty text, which Edited replaces as a whole.
        const std::string value = Edited(old ? old->value_or("") : "", random);
        edited.Replace(connection, value);
        edits += fmt::format("{}.{} {}: {}\n", edited.table, edited.column, edited.row, value);
    }
    return edits;
}

}  // namespace

TEST_CASE("with any edited values in the database, the game starts and keeps responding") {
    TemporaryFolder folder;
    const std::filesystem::path file = folder.path / "data.db";
    {
        // The first game fills the database with something worth editing: experience, moves on the
        // board and started events. The block ends it before its file is read.
        Playing first(folder.path);
        first.Do("until", "cell_00");
        first.Do("lua",
                 "import('Game', 'DeduzUrazod') Container.Get('Game.ICurrencyHelper'):ModifyCurrency("
                 "CurrencyType.XpPoints, 3000, 'test')");
        first.Do("random", "3 20");
        for (const auto& event : Playing::Events().ActiveEvents())
            if (event->State() == GameEvents::EventState::Active)
                std::dynamic_pointer_cast<GameEvents::GameEventInfo>(event)->Start();
        first.Do("wait", "3");
    }
    // Kept in memory as the common starting point of all edited games.
    const std::string original = *files::Read(file);
    const int first = NumberFrom("PONDRA_SEED", 1), starts = NumberFrom("PONDRA_EDITS", 3);
    for (int seed = first; seed < first + starts; ++seed) {
        CAPTURE(seed);
        // Restoring the file keeps edits from piling up, so a failure depends on its seed alone.
        // PONDRA_SEED=7 with PONDRA_EDITS=1 repeats just the start with seed 7.
        REQUIRE(files::Write(file, original));
        Random random(seed);
        const std::string edits = Edit(file, random);
        CAPTURE(edits);
        Playing again(folder.path);
        again.Do("wait", "3");
        CHECK(again.Plays());
        // CHECK lets the test go on, but the steps below need a board. The remaining seeds are
        // still tried.
        if (!again.Plays()) continue;
        again.LookAround();
        again.Do("random", fmt::format("{} 2", seed));
        // Nothing is checked after this jump in time. The game passes if it gets through these
        // steps at all.
        again.Do("skip", "90000");
        again.Do("wait", "1");
    }
}
