// Evaluates a formula of the content: numbers, + - * / ^ %, brackets, and the functions of Lua's math library.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace DeduzUrazod {

struct Formuler {
    using Variables = std::function<std::optional<double>(std::string_view name)>;
    // False, with an error line, for what can't be read, a name that `variables` doesn't know, or an endless formula.
    static bool Evaluate(const std::string& expression, double& result, const Variables& variables = {});
};

}  // namespace DeduzUrazod
