// The lists in packs: a line for each thing, with numbers behind keys.
//     mill {Rect=4 4 152 160; Size=200 200}
#pragma once
#include <optional>
#include <string_view>
#include <vector>

// Takes the next line that isn't empty. None at the end.
std::optional<std::string_view> TakeLine(std::string_view& list);

struct ListLine {
    std::string_view name;   // up to the first blank
    std::string_view block;  // behind the bracket
};
std::optional<ListLine> SplitLine(std::string_view line);

// Takes `count` numbers behind a key like "Rect=" from the text, with the sign that ends them. None when they aren't
// complete. Throws std::runtime_error for what is no number.
std::vector<int> TakeNumbers(std::string_view& text, std::string_view key, size_t count);
