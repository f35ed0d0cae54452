// The inside of a script's table, of plain values alone: gold = 5, ["ab3"] = 2, boxes = {'one'}. Services tell rewards in
// it. It is read and never run.
#pragma once
#include "platform/types/types.h"

namespace Game {

struct Literals;
using Entries = std::vector<std::pair<Value, Value>>;  // a table within is a std::shared_ptr<Literals>
struct Literals {
    Entries entries;
};

// As scripts write them, with their numbers, texts and remarks; a value without a key has 1, 2, 3 ... Throws
// std::invalid_argument for everything else: names as values, calls, operators.
Entries ReadLiterals(std::string_view text);

}  // namespace Game
