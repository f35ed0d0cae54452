// A list of arguments as one text, as stored calls keep it: 'i:5;s:abc;n:;b:True;d:0.5;l:i[1,2,3]'. Whole numbers of 32
// bits (i), floating ones (f, d), flags (b), texts (s), nothing (n) and lists of one of them (l).
#pragma once
#include <optional>
#include <span>

#include "platform/types/types.h"

namespace DeduzUrazod::ParamsSerializer {

// Nothing, with an error line, for what couldn't be read back as it is: another type, a greater number, a text with ';'
// (in a list also with ',' or ']').
std::optional<std::string> Serialize(std::span<const Value> arguments);
// Nothing, with an error line, for a text that nobody wrote here. Lists come back as std::vector<Value>.
std::optional<std::vector<Value>> Deserialize(std::string_view text);

}  // namespace DeduzUrazod::ParamsSerializer
