/*
 * Writes small trees of files into temporary folders, runs the check for scripts or the one for
 * schema scripts over them, and compares the whole report with the expected text. An empty
 * expectation means that the check must accept the files, which guards against false alarms as
 * much as the other cases guard against missed mistakes.
 */
#include "tools/content/checks.h"

#include <doctest/doctest.h>

#include <map>

#include "platform/files/files.h"
#include "tests/temporary_folder.h"

using namespace pond;

TEST_CASE("mistakes in scripts and schema scripts are reported with file and line") {
    const std::string first = "CREATE TABLE querys(name TEXT, query TEXT);\n";
    struct Case {
        std::map<std::string, std::string> files;
        // Given without the temporary folder, whose name differs in each run.
        std::string mistake;
    };
    const Case cases[] = {
        {{{"db/00001_a.sql", first + "INSERT INTO querys VALUES('Get', 'SELECT query FROM querys WHERE name={0}')"}},
         ""},
        {{{"db/00001_a.sql", first}, {"other/00001_b.sql", "CREATE TABLE t(x)"}}, ""},
        {{{"db/00001_a.sql", first}, {"db/00001_b.sql", ""}},
         "db/00001_b.sql:1: the number in the file name is already taken: the next one in this folder is 00002\n"},
        {{{"db/00001_a.sql", first}, {"db/00003_b.sql", ""}},
         "db/00003_b.sql:1: the number in the file name is too high: the next one in this folder is 00002\n"},
        {{{"db/first.sql", first}}, "db/first.sql:1: the file name must begin with a number, like 00001_tables.sql\n"},
        {{{"db/00001_a.sql", first + "CREATE TABLE t(\n  x,, y)"}},
         R"(db/00001_a.sql:3: near ",": syntax error)"
         "\n"},
        {{{"db/00001_a.sql", first + "INSERT INTO querys VALUES('Get', 'SELECT quer FROM querys')"}},
         "db/00001_a.sql:2: query Get: no such column: quer\n"},
        {{{"db/00001_a.sql",
           first + "INSERT INTO querys VALUES('Find', 'SELECT 1 FROM querys WHERE name LIKE ''{0}%''')"}},
         ""},
        {{{"good.lua", "\xEF\xBB\xBFreturn { 1 }"},
          {"shop/a_folder_with_a_long_name/bad.lua", "local a = 1\nif a then"}},
         "shop/a_folder_with_a_long_name/bad.lua:2: 'end' expected near <eof>\n"},
        {{{"pack.lua", "local lootbox = {\n  gold = 5,  -- lootbox = 1\n  [\"lootbox\"] = { \"big\" },\n}"}},
         "pack.lua:3: nothing grants the reward lootbox\n"},
        {{{"order.lua", "return { inf_energy = 60 }"}}, "order.lua:1: nothing grants the reward inf_energy\n"},
    };
    for (const Case& each : cases) {
        TemporaryFolder folder;
        for (const auto& [name, text] : each.files) files::Write(folder.path / name, text).value();
        // The first path in the map's sorted order decides which check runs, so a case can't mix
        // Lua and SQL files.
        const bool isScript = each.files.begin()->first.ends_with(".lua");
        const std::string wrong = isScript ? MistakesInScripts(folder.path) : MistakesInSchema(folder.path);
        // The folder is put in front only if a mistake is expected, since a clean report is
        // entirely empty.
        CHECK(wrong == (each.mistake.empty() ? "" : folder.path.string() + "/" + each.mistake));
    }
}
