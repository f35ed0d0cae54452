// Keeps the lists in docs/names.md up to date. This test only runs on request, as ./test does:
//     build/debug/tests/test_game --no-skip --test-case="docs/names.md*"
#include "game/startup/registration.h"
#include "platform/types/description.h"
#include "tests/database.h"

namespace {

using Names = std::vector<std::string>;

Names Column(const db::Query& query) {
    return *DeduzUrazod::DataRequesterLocal::Connection().ReadColumn<std::string>(query);
}

// The test compares the whole text, so a changed blank line here is enough to have the file
// written anew.
std::string Section(std::string_view title, std::string_view text, const Names& names) {
    return fmt::format("\n## {}\n{}\n\n```\n{}\n```\n", title, text, fmt::join(names, "\n"));
}

std::string Types() {
    Names services, classes, enumerations;
    for (const Type* type : DescribedTypes()) {
        const Description& description = *type->description;
        // A reference to one of the three lists, so each type lands in exactly one. What is
        // neither an enumeration nor an interface counts as a class.
        Names& kind = type->kind == Kind::Enumeration ? enumerations : description.isInterface ? services : classes;
        kind.emplace_back(description.name);
    }
    std::string text;
    auto add = [&](std::string_view title, Names& names) {
        // Sorted, so that the order in which types are described doesn't change the file.
        std::ranges::sort(names);
        text += fmt::format("\n### {}\n```\n{}\n```\n", title, fmt::join(names, "\n"));
    };
    add("Interfaces, by which services are found", services);
    add("Classes and records", classes);
    add("Enumerations", enumerations);
    return text;
}

}  // namespace

TEST_CASE_FIXTURE(GameDatabase, "docs/names.md lists every name" * doctest::skip()) {
    // Has to come before Types(), which lists what has been described.
    DescribeProgram();
    constexpr std::string_view Mark = "\n<!-- From here on written by tests/game/names.cpp -->\n";
    const std::filesystem::path file = PONDRA_SOURCE "/docs/names.md";
    const std::string old = *files::Read(file);

    // Keeps what stands before the mark. If the mark is missing, `find` returns npos and the whole
    // old text stays, with the lists added after it.
    std::string now = old.substr(0, old.find(Mark));
    now += Mark;
    // Leaves out SQLite's own tables.
    now +=
        Section("Tables", "`content/database/` tells what they hold.",
                Column("SELECT name FROM sqlite_master WHERE type='table' AND name NOT LIKE 'sqlite_%' ORDER BY name"));
    now += Section("Named queries", "Scripts and the program run them by name.",
                   Column("SELECT name FROM querys ORDER BY name"));
    now +=
        "\n## Types\nA full name is the namespace, a point and the name. `pondra --types FILE` writes their members "
        "too.\n";
    now += Types();
    if (now == old) return;
    // Written before the failure, so the next run finds the file equal and passes.
    REQUIRE(files::Write(file, now));
    FAIL("docs/names.md was out of date and is written anew: look at it and commit it");
}
