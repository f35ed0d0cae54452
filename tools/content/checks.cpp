/*
 * Checks scripts, database schema and a run of the built game, and returns the mistakes as text,
 * which is empty if there are none. Scripts are compiled without running them and searched for
 * certain rewards. Schema scripts are run in a database in memory, against which the stored
 * queries are then checked. PlayWith only produces a log; MistakesInLog picks the lines that count
 * from it.
 */
#include "tools/content/checks.h"

#include <fmt/format.h>
#include <lua.hpp>

#include <regex>
#include <sstream>

#include "engine/database/quoted_placeholders.h"
#include "platform/base/numbers.h"
#include "platform/sqlite/connection.h"
#include "tools/content/assets.h"
#include "tools/content/templates.h"

using namespace pond;

namespace {

using std::filesystem::path;

int LineOf(std::string_view text, size_t position) {
    return 1 + static_cast<int>(std::count(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(position), '\n'));
}

struct Script {
    path file;
    std::string text;
};

// Reports infinite energy and loot boxes in rewards. ICurrencyHelper doesn't grant them, and nothing else does: a player
// would pay for them and get nothing.
std::string RewardsNotGranted(const Script& script) {
    // Comments and declarations of locals come first in the pattern so that they are consumed: a
    // reward's name inside them can't match on its own. Only the third alternative fills group 1.
    // It accepts both lootbox = 1 and ["lootbox"] = 1, and the lookahead leaves out the comparison
    // lootbox == 1.
    static const std::regex commentOrReward(R"(--.*|\blocal\s+\w+|\b(inf_energy|lootbox)\b["'\]\s]*=(?!=))");
    std::string wrong;
    for (std::sregex_iterator it(script.text.begin(), script.text.end(), commentOrReward), end; it != end; ++it) {
        if (!(*it)[1].matched) continue;
        const int line = LineOf(script.text, static_cast<size_t>(it->position()));
        wrong += fmt::format("{}:{}: nothing grants the reward {}\n", script.file.string(), line, it->str(1));
    }
    return wrong;
}

// Reports files that aren't named like "00012_add_tasks.sql", with consecutive numbers from 1.
std::string WrongNumbers(const std::vector<path>& files) {
    std::string wrong;
    int last = 0;
    for (const path& file : files) {
        const std::string name = file.filename();
        std::string_view rest = name;
        const auto number = TakeNumber<int>(rest);
        if (!number || !rest.starts_with('_')) {
            // A wrong file leaves `last` unchanged, so the files after it are still compared with
            // the last good number.
            wrong +=
                fmt::format("{}:1: the file name must begin with a number, like 00001_tables.sql\n", file.string());
        } else if (*number != last + 1) {
            // The number of files is the right number if a single file is wrong: 00001, 00002 and
            // 00004 are three files, so the next is 00003.
            wrong += fmt::format("{}:1: the number in the file name is {}: the next one in this folder is {:05}\n",
                                 file.string(), *number == last ? "already taken" : "too high", files.size());
        } else {
            last = *number;
        }
    }
    return wrong;
}

// Returns the place where a query got its current text: the last script that contains its name.
std::string LocationOfQuery(const std::vector<Script>& scripts, const std::string& name) {
    std::string found = "?";
    for (const Script& script : scripts) {
        // The quotes belong to the search: 'tasks' isn't found within 'all_tasks'. Scripts are in
        // the order in which they run, so a later find replaces an earlier one.
        if (size_t position = script.text.rfind("'" + name + "'"); position != std::string::npos)
            found = fmt::format("{}:{}", script.file.string(), LineOf(script.text, position));
    }
    return found;
}

std::string WrongQueries(db::Connection& database, const std::vector<Script>& scripts) {
    std::map<std::string, std::string> queries;
    auto read = database.Read("SELECT name, query FROM querys",
                              [&](const db::Row& row) { queries.emplace(row.Text(0), row.Text(1)); });
    if (!read) return read.error().text + "\n";
    std::string wrong;
    // The map is sorted by name, so mistakes come in the same order each time.
    for (const auto& [name, query] : queries) {
        if (auto good = database.Check(DeduzUrazod::ToBound(query)); !good)
            wrong += fmt::format("{}: query {}: {}\n", LocationOfQuery(scripts, name), name, good.error().text);
    }
    return wrong;
}

}  // namespace

std::string MistakesInScripts(const path& folder) {
    std::unique_ptr<lua_State, decltype(&lua_close)> lua(luaL_newstate(), lua_close);
    std::string wrong;
    for (const path& file : FilesBelow(folder)) {
        if (file.extension() != ".lua") continue;
        std::string text = Workshop::Read(file);
        if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);  // a byte-order mark, which the game ignores
        // Lua shortens long names, so the error gets an empty one: ":2: 'end' expected".
        if (luaL_loadbufferx(lua.get(), text.data(), text.size(), "=", "t") != LUA_OK)
            wrong += fmt::format("{}{}\n", file.string(), lua_tostring(lua.get(), -1));
        // Loading leaves one value on the stack, the compiled chunk or the error message. Without
        // this, the stack would grow with every file.
        lua_settop(lua.get(), 0);
        wrong += RewardsNotGranted({file, std::move(text)});
    }
    return wrong;
}

std::string MistakesInSchema(const path& folder) {
    std::string wrong;
    std::map<path, std::vector<path>> profiles;
    // Each folder that directly contains files is a profile with its own numbering. Its files stay
    // sorted.
    for (const path& file : FilesBelow(folder)) profiles[file.parent_path()].push_back(file);
    std::vector<Script> scripts;
    for (const auto& [profile, files] : profiles) {
        wrong += WrongNumbers(files);
        for (const path& file : files) scripts.push_back({file, Workshop::Read(file)});
    }
    // Wrong numbers mean a wrong order, so running the scripts would only report errors that
    // follow from it.
    if (scripts.empty() || !wrong.empty()) return wrong;

    // All profiles share this database, one after the other in the order of their folders.
    db::Connection database;
    database.Open(":memory:").value();
    for (const Script& script : scripts) {
        // Stops at the first failure, since later scripts may need what this one should have
        // created.
        if (auto run = database.RunScript(script.text); !run)
            return fmt::format("{}:{}: {}\n", script.file.string(), run.error().line, run.error().text);
    }
    return WrongQueries(database, scripts);
}

std::string PlayWith(const Workshop& workshop, const path& folder) {
    const path game = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pondra";
    const path tools = TemplateTools().parent_path(), player = workshop.NewFolder();
    // In the shell, $0 is the log and "$@" is the game with its arguments. If the game fails, echo
    // adds a line that MistakesInLog reports, and also lets the shell end successfully, so the log
    // is still returned. The new, empty data folder keeps earlier runs from affecting this one.
    std::string log = workshop.Run(
        {"sh", "-c", R"(exec >"$0" 2>&1; "$@" || echo "error: The game can't be played with this content")", "OUTPUT",
         game, "--offscreen", "--content", folder, "--data", player, "--settings", tools / "check.json", "--steps",
         tools / "check.steps"},
        ".log");
    std::filesystem::remove_all(player);
    return log;
}

std::string MistakesInLog(const std::string& log) {
    const std::string steps = TemplateTools().parent_path() / "check.steps";
    std::istringstream lines(log);
    std::string wrong;
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with(steps)) wrong += line + "\n";  // the step that failed
        for (const std::string_view kind : {"error: ", "exception: ", "assert: "}) {
            if (!line.starts_with(kind) || line.contains("TryGetProductGroup")) continue;  // a shop may sell less
            // The kind is cut off, so the same text as error and as exception counts once. The
            // line break is included in the comparison: without it, "no picture a" would seem to
            // be reported already after "no picture ab".
            const std::string mistake = line.substr(kind.size()) + "\n";
            if (!wrong.contains(mistake)) wrong += mistake;  // a missing name may be looked up repeatedly
        }
    }
    return wrong;
}
