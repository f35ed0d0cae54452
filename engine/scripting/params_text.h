// Converts a list of arguments to text for stored calls: 'i:5;s:abc;n:;b:True;d:0.5;l:i[1,2,3]'. The types are int (i),
// float (f), double (d), bool (b), string (s), null (n), and a list of one of these (l).
#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/types/types.h"

namespace DeduzUrazod::ParamsSerializer {

// Logs an error and returns nullopt for values that couldn't be restored: other types, integers of more than 32 bits,
// and strings with a ';' (in a list also ',' or ']').
std::optional<std::string> Serialize(std::span<const Value> arguments);
// Logs an error and returns nullopt if the text is invalid. Lists are returned as std::vector<Value>.
std::optional<std::vector<Value>> Deserialize(std::string_view text);

}  // namespace DeduzUrazod::ParamsSerializer
