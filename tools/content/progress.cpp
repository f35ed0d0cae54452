/*
 * Compares two versions of the content, each given as lines that the game has logged. ProgressIn
 * picks these out of a log, Parse turns them into chains, gardens and days, and LostProgress
 * reports the first change that would invalidate saved progress.
 */
#include "tools/content/progress.h"

#include <fmt/format.h>

#include <set>
#include <sstream>
#include <vector>

namespace {

struct Garden {
    std::string name;
    int stages = 0;
};

// Chains are looked up by key, but a garden or day is identified by its index, so the order of
// their lines matters.
struct Progress {
    std::set<std::string> chains;
    std::vector<Garden> gardens;
    std::vector<int> days;  // number of orders
};

// Splits at whitespace, as in "progress: garden rose 4", so keys and names must not contain any.
// The prefix is read into mark and ignored.
Progress Parse(const std::string& lines) {
    Progress progress;
    std::istringstream words(lines);
    for (std::string mark, kind; words >> mark >> kind;) {
        if (kind == "chain") {
            std::string key;
            words >> key;
            progress.chains.insert(key);
        } else if (kind == "garden") {
            Garden& garden = progress.gardens.emplace_back();
            words >> garden.name >> garden.stages;
        } else if (kind == "day") {
            words >> progress.days.emplace_back();
        }
    }
    return progress;
}

}  // namespace

std::string ProgressIn(std::string_view log) {
    std::istringstream lines{std::string(log)};
    std::string found;
    for (std::string line; std::getline(lines, line);)
        if (line.starts_with("progress: ")) found += line + "\n";
    return found;
}

std::string LostProgress(const std::string& published, const std::string& next) {
    const Progress before = Parse(published), now = Parse(next);
    for (const std::string& chain : before.chains) {
        if (!now.chains.contains(chain))
            return fmt::format("the chain \"{}\" is gone, and with it the items that players have of it", chain);
    }
    for (size_t i = 0; i < before.gardens.size(); i++) {
        // A garden beyond the end gets the name "missing", so that the comparison of names reports
        // it.
        const Garden old = before.gardens[i], garden = i < now.gardens.size() ? now.gardens[i] : Garden{"missing"};
        if (garden.name != old.name)
            return fmt::format("garden {} was \"{}\" and is now \"{}\"", i + 1, old.name, garden.name);
        if (garden.stages < old.stages)
            return fmt::format("the garden \"{}\" had {} stages and now has {}", old.name, old.stages, garden.stages);
    }
    for (size_t i = 0; i < before.days.size(); i++) {
        const int old = before.days[i], orders = i < now.days.size() ? now.days[i] : 0;
        const bool isLast = i + 1 == before.days.size();
        // Only the last day may grow, since more orders in an earlier one would shift all later
        // positions: 5, 8 may become 5, 9, 4 but not 6, 8.
        if (isLast ? orders < old : orders != old)
            return fmt::format("day {} of the story had {} orders and now has {}", i + 1, old, orders);
    }
    return "";
}
