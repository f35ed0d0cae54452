// Evaluates formulas: numbers, + - * / ^ %, parentheses, and the functions of Lua's math library.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace DeduzUrazod {

struct Formuler {
    using Variables = std::function<std::optional<double>(std::string_view name)>;
    // Logs an error and returns false if the syntax is invalid, a name is unknown, or the evaluation takes too long.
    static bool Evaluate(const std::string& expression, double& result, const Variables& variables = {});
    static void Describe();
};

}  // namespace DeduzUrazod
