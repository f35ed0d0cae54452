/*
 * Takes lists apart in three steps: TakeLine() cuts off a line, SplitLine() separates its name
 * from its block, and TakeNumbers() reads the numbers of one key after another from the block. All
 * views point into the caller's text, which has to outlive them.
 */
#include "platform/content/list_lines.h"

#include <stdexcept>

#include "platform/base/numbers.h"

namespace pond {

static int Number(std::string_view text) {
    // An empty text counts as 0; other text that isn't a number throws.
    const auto number = ParseNumber<int>(text);
    if (!number && !text.empty()) throw std::runtime_error("Input string was not in a correct format.");
    return number.value_or(0);
}

std::optional<std::string_view> TakeLine(std::string_view& list) {
    // Also skips the line break that the previous call left, and blank lines with it.
    list.remove_prefix(std::min(list.find_first_not_of("\r\n"), list.size()));
    if (list.empty()) return {};
    const std::string_view line = list.substr(0, list.find_first_of("\r\n"));
    list.remove_prefix(line.size());
    return line;
}

std::optional<ListLine> SplitLine(std::string_view line) {
    // Without a space the search for the brace starts at the end and fails, so the line is
    // refused.
    const size_t blank = line.find(' '), bracket = line.find('{', std::min(blank, line.size()));
    if (blank == 0 || bracket == line.npos) return {};
    return ListLine{line.substr(0, blank), line.substr(bracket + 1)};
}

std::vector<int> TakeNumbers(std::string_view& text, std::string_view key, size_t count) {
    const size_t begin = text.find(key);
    if (begin == text.npos) return {};
    std::string_view rest = text.substr(begin + key.size());
    std::vector<std::string_view> parts;
    while (parts.size() < count) {
        // Every number but the last ends at a space. From "Rect=4 4 152 160; Size=200 200}", four
        // numbers are taken and " Size=200 200}" remains.
        const size_t end = parts.size() + 1 < count ? rest.find(' ') : rest.find_first_of("};");
        if (end == rest.npos) return {};
        parts.push_back(rest.substr(0, end));
        rest.remove_prefix(end + 1);
    }
    // Only changed once all parts are found, so after a missing key another one can still be
    // tried.
    text = rest;
    std::vector<int> numbers;
    std::ranges::transform(parts, std::back_inserter(numbers), Number);
    return numbers;
}

}  // namespace pond
