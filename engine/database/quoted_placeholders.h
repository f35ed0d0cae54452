// Placeholders in quotes, as named queries may have them: name LIKE '%{0}%'. There, {{ and }} stand for single braces.
#pragma once
#include <string>
#include <string_view>

namespace DeduzUrazod {

// Returns the same query in a form to which arguments can be bound: 'a{0}' becomes ('a'||ifnull({0},'')||'').
std::string ToBound(std::string_view query);

}  // namespace DeduzUrazod
