// Commands of the developer console: functions and values, which are found by name in any case.
//
//     TheCommands().Add<int, std::string>("give", "Adds items: count, name", [](int count, std::string item) { ... });
//     TheCommands().AddValue("speed", "time scale; 1 is normal", get, set);
#pragma once
#include <cstddef>
#include <exception>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/types/json.h"

namespace DeduzUrazod::Console {

using Texts = std::vector<std::string>;
using Print = std::function<void(LogKind kind, const std::string& text)>;

struct Command {
    std::string about;
    int parameters = 0;                                   // of a function
    std::function<bool(const Texts& arguments)> call;     // false if an argument has the wrong type
    std::function<std::string()> get;                     // of a value
    std::function<bool(const std::string& value)> set;    // if empty, the value is read-only
    std::map<int, std::function<Texts()>> suggestions{};  // by parameter index
};

class Commands {
  public:
    Commands();
    // Parameters are numbers, bools (true, false) or texts.
    template <class... A>
    Command& Add(const std::string& name, std::string about, std::type_identity_t<std::function<void(A...)>> function) {
        return Add(name, {std::move(about), sizeof...(A), [function = std::move(function)](const Texts& arguments) {
            std::tuple<A...> values;
            if (!Read(arguments, values, std::index_sequence_for<A...>())) return false;
            std::apply(function, values);
            return true;
        }});
    }
    Command& AddValue(const std::string& name, std::string about, std::function<std::string()> get,
                      std::function<bool(const std::string&)> set = {}) {
        return Add(name, {std::move(about), 0, {}, std::move(get), std::move(set)});
    }
    Command& Add(const std::string& name, Command&& command);
    void RemoveAll() { all_.clear(); }

    // Returns at most 20 completions of the command's name, or of its last argument.
    Texts Suggestions(std::string_view line) const;
    // Returns false if the line should stay in the input field to be corrected.
    bool Run(std::string_view line, const Print& print) const;
    std::string Help() const;

  private:
    template <class T>
    static bool ReadOne(const std::string& text, T& value) {
        if constexpr (std::is_same_v<T, std::string>) {
            value = text;
        } else {
            try {
                value = Json::Parse(text).To<T>();
            } catch (const std::exception&) {
                return false;
            }
        }
        return true;
    }
    template <class V, size_t... I>
    static bool Read(const Texts& arguments, V& values, std::index_sequence<I...>) {
        return (ReadOne(arguments[I], std::get<I>(values)) && ...);
    }

    std::map<std::string, Command, LessIgnoringCase> all_;
};
Commands& TheCommands();

// The lines entered before, for the up and down keys.
class History {
  public:
    void Add(const std::string& line);
    const std::string* Step(int by);  // null if there are no lines

  private:
    Texts lines_;
    int at_ = 0;
};

}  // namespace DeduzUrazod::Console
