// Parses the inside of a Lua table that holds only plain values: gold = 5, ["ab3"] = 2, boxes = {'one'}. Services send
// rewards in this form. The text is never executed.
#pragma once
#include <string_view>
#include <utility>
#include <vector>

#include "platform/types/types.h"

namespace Game {

struct Literals;
using Entries = std::vector<std::pair<Value, Value>>;  // a nested table is a std::shared_ptr<Literals>
struct Literals {
    Entries entries;
};

// Supports Lua's numbers, strings and comments. Values without a key get 1, 2, 3 ... Throws std::invalid_argument for
// anything else: names as values, calls, operators.
Entries ReadLiterals(std::string_view text);
// Supports only numbers and quoted strings: no comments, nested tables, true, false or nil.
Entries ReadFlatLiterals(std::string_view text);

}  // namespace Game
