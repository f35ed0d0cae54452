// A statement and its arguments as one value. Arguments are bound, never written into the text, so no text from outside
// can change what a statement does:
//     db::Query("SELECT value FROM g_values WHERE name={0}", name)
// Placeholders are {0}, {1} ... without quotes around them.
#pragma once
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "platform/base/namespace.h"

namespace pond::db {

using Bytes = std::vector<std::byte>;

// Null, an integer, a real number, a text or bytes. A bool is none of them: pass 0 and 1, or what the column stores.
class Arg {
  public:
    Arg(std::nullptr_t = nullptr) {}
    template <std::integral T>
        requires(!std::same_as<T, bool>)
    Arg(T value) : held_(static_cast<int64_t>(value)) {}
    Arg(double value) : held_(value) {}
    Arg(const char* value) : held_(std::string(value)) {}
    Arg(std::string_view value) : held_(std::string(value)) {}
    Arg(std::string value) : held_(std::move(value)) {}
    Arg(Bytes value) : held_(std::move(value)) {}
    template <class T>
    Arg(std::optional<T> value) : Arg(value ? Arg(*std::move(value)) : Arg()) {}
    Arg(bool) = delete;

    const auto& Held() const { return held_; }
    bool IsNull() const { return held_.index() == 0; }
    friend bool operator==(const Arg&, const Arg&) = default;

  private:
    std::variant<std::monostate, int64_t, double, std::string, Bytes> held_;
};

// The name of a table or column, to be inserted into SQL. Only literals can become one.
struct Name {
    consteval Name(const char* literal) : text(literal) {}
    std::string_view text;
};

class Query {
  public:
    // The text must be a literal; text made at run time doesn't compile.
    template <size_t N, class... Args>
    Query(const char (&sql)[N], Args&&... args) : text_(sql, N - 1) {
        args_.reserve(sizeof...(args));
        (args_.emplace_back(std::forward<Args>(args)), ...);
    }
    template <size_t N, class... Args>
    Query(char (&buffer)[N], Args&&... args) = delete;
    // For statements composed of literals, and those of schema scripts. Nothing in the text may come from outside.
    static Query Trusted(std::string text, std::vector<Arg> args = {}) { return {std::move(text), std::move(args), 0}; }

    // Sets other arguments for the same statement.
    void Bind(std::vector<Arg> args) { args_ = std::move(args); }

    const std::string& Text() const { return text_; }
    const std::vector<Arg>& Args() const { return args_; }

  private:
    Query(std::string text, std::vector<Arg> args, int) : text_(std::move(text)), args_(std::move(args)) {}

    std::string text_;
    std::vector<Arg> args_;
};

}  // namespace pond::db
