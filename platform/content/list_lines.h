// Parses the lists in packs. Each line has a name, and numbers after keys:
//     mill {Rect=4 4 152 160; Size=200 200}
#pragma once
#include <cstddef>
#include <optional>
#include <string_view>
#include <vector>

#include "platform/base/namespace.h"

namespace pond {

// Removes the next line that isn't empty from `list` and returns it. Returns nullopt at the end.
std::optional<std::string_view> TakeLine(std::string_view& list);

struct ListLine {
    std::string_view name;   // up to the first space
    std::string_view block;  // after the opening brace
};
std::optional<ListLine> SplitLine(std::string_view line);

// Returns the `count` numbers after a key such as "Rect=", and removes them from `text` with everything before them and
// the character that ends them. Returns none if there are fewer. Throws std::runtime_error for an invalid number.
std::vector<int> TakeNumbers(std::string_view& text, std::string_view key, size_t count);

}  // namespace pond
