// Commands of the developer console: functions and values, which are found by name in any case.
//
//     TheCommands().Add<int, std::string>("give", "Adds items: count, name", [](int count, std::string item) { ... });
//     TheCommands().AddValue("speed", "time scale; 1 is normal", get, set);
//
// A class marks members as commands, which are added once a script or the game registers an object of it:
//
//     TheCommands().Mark("grow", "Adds trees", &Garden::Grow);         DarkConsole.RegisterCommands(garden)
//
// Those last until the end of the run, and all others until the program ends.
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
#include "platform/types/types.h"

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
    bool isOfRun = false;                                 // removed when the run ends
};

class Commands {
  public:
    // Parameters are numbers, bools (true, false) or texts.
    template <class... A>
    Command& Add(const std::string& name, std::string about, std::type_identity_t<std::function<void(A...)>> function) {
        return Add(name, Calling<A...>(std::move(about), std::move(function)));
    }
    Command& AddValue(const std::string& name, std::string about, std::function<std::string()> get,
                      std::function<bool(const std::string&)> set = {}) {
        return Add(name, {std::move(about), 0, {}, std::move(get), std::move(set)});
    }
    Command& Add(const std::string& name, Command&& command);
    void RemoveAll() { all_.clear(); }
    void RemoveThoseOfRun();

    // --- Members of classes
    template <class T, class... A>
    void Mark(const std::string& name, const std::string& about, void (T::*method)(A...),
              const std::map<int, std::function<Texts()>>& suggestions = {}) {
        marked_.push_back({&typeOf<T>, [=](Commands& all, const Value& object) {
            if (object.IsNothing()) return;
            Command command = Calling<std::remove_cvref_t<A>...>(about, [=](std::remove_cvref_t<A>... arguments) {
                if (T* self = nullptr; object.TryTo(self) && self) (self->*method)(std::move(arguments)...);
            });
            command.suggestions = suggestions;
            command.isOfRun = true;
            all.Add(name, std::move(command));
        }});
    }
    template <class T, class V>
        requires(!std::is_function_v<V>)
    void Mark(const std::string& name, const std::string& about, V T::* field) {
        marked_.push_back({&typeOf<T>, [=](Commands& all, const Value& object) {
            if (object.IsNothing()) return;
            const auto get = [=] {
                T* self = nullptr;
                return object.TryTo(self) && self ? TextOf(self->*field) : std::string();
            };
            const auto set = [=](const std::string& text) {
                T* self = nullptr;
                return object.TryTo(self) && self && ReadOne(text, self->*field);
            };
            all.Add(name, {about, 0, {}, get, set, {}, true});
        }});
    }
    template <class T>
    void MarkStatic(const std::string& name, const std::string& about, void (*function)()) {
        marked_.push_back({&typeOf<T>, [=](Commands& all, const Value&) { all.Add<>(name, about, function); }});
    }
    // Adds the marked members of an object, or the static ones of a class, which scripts give by its name.
    void RegisterCommands(const Value& objectOrClass);
    void RegisterCommands(const Type& type, const Value& object = {});

    // Returns at most 20 completions of the command's name, or of its last argument.
    Texts Suggestions(std::string_view line) const;
    // Returns the line with that completion.
    static std::string Complete(std::string_view line, const std::string& suggestion);
    // Returns false if the line should stay in the input field to be corrected.
    bool Run(std::string_view line, const Print& print) const;
    std::string Help() const;

  private:
    template <class... A>
    static Command Calling(std::string about, std::type_identity_t<std::function<void(A...)>> function) {
        return {std::move(about), sizeof...(A), [function = std::move(function)](const Texts& arguments) {
            std::tuple<A...> values;
            if (!Read(arguments, values, std::index_sequence_for<A...>())) return false;
            std::apply(function, values);
            return true;
        }};
    }
    template <class V>
    static std::string TextOf(const V& value) {
        if constexpr (std::is_same_v<V, std::string>)
            return value;
        else
            return ToJson(value);
    }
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

    struct Marked {
        const Type* type;
        std::function<void(Commands&, const Value& object)> add;  // no object: of the class
    };
    std::map<std::string, Command, LessIgnoringCase> all_;
    std::vector<Marked> marked_;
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
