/*
 * Keeps the table of console commands and turns a typed line into a call, or into a read or change
 * of a value. Parse() splits the line into a name and arguments, and Suggestions(), Complete() and
 * Run() all start from it, so they agree on which argument is being typed. Marked members wait in
 * a list of their own until RegisterCommands() turns them into commands for an object or class.
 */
#include "engine/ui/console/commands.h"

#include <fmt/format.h>

#include "engine/core/run_end.h"

namespace DeduzUrazod::Console {
namespace {

constexpr size_t maxSuggestions = 20;

const AtRunEnd cleanup(RunEnd::BeforeServices, [] { TheCommands().RemoveThoseOfRun(); });

struct Line {
    std::string command;
    std::optional<Texts> arguments;  // nullopt before the first space
};

// Only leading blanks are dropped from the whole line, because a space after the name already
// starts the first argument. "give" has no arguments, "give " has one empty one, and "give 3, sw"
// has "3" and "sw". So the list, once present, is never empty, and Suggestions() can take its last
// element.
Line Parse(std::string_view text) {
    while (!text.empty() && Trimmed(text.substr(0, 1)).empty()) text.remove_prefix(1);
    const size_t blank = text.find(' ');
    Line line{std::string(text.substr(0, blank)), {}};
    if (blank == text.npos) return line;
    line.arguments.emplace();
    for (std::string_view rest = Trimmed(text.substr(blank));;) {
        const size_t comma = rest.find(',');
        line.arguments->emplace_back(Trimmed(rest.substr(0, comma)));
        if (comma == rest.npos) return line;
        rest.remove_prefix(comma + 1);
    }
}

// Texts that begin with `typed` come first, then those that contain it elsewhere.
Texts Matching(const Texts& all, const std::string& typed) {
    Texts found;
    for (const bool isBeginning : {true, false}) {
        for (const std::string& each : all) {
            const size_t position = InLowerCase(each).find(InLowerCase(typed));
            if (position == std::string::npos || (position == 0) != isBeginning) continue;
            if (found.size() < maxSuggestions) found.push_back(each);
        }
    }
    return found;
}

}  // namespace

Commands& TheCommands() {
    // Created at the first call, so static initializers in other files can use it, and never
    // deleted, so it still exists while the program exits.
    static Commands& commands = *new Commands;
    return commands;
}

Command& Commands::Add(const std::string& name, Command&& command) {
    // A duplicate leaves the first command in place, and the caller gets that one back. Names are
    // stored in lower case, as Help() and the suggestions show them.
    const auto [it, isNew] = all_.try_emplace(InLowerCase(name), std::move(command));
    if (!isNew) LogWarning("DarkConsole: handler '{}' is duplicated!", name);
    return it->second;
}

void Commands::RemoveThoseOfRun() {
    std::erase_if(all_, [](const auto& command) { return command.second.isOfRun; });
}

void Commands::RegisterCommands(const Value& objectOrClass) {
    const bool isClass = objectOrClass.Is<std::string>();
    const std::string name = isClass ? objectOrClass.To<std::string>() : objectOrClass.TypeName();
    const Type* type = FindType(name);
    if (!type) return LogError("DarkConsole: there is no class '{}'", name);
    RegisterCommands(*type, isClass ? Value() : objectOrClass);
}

void Commands::RegisterCommands(const Type& type, const Value& object) {
    // Marks of a base class match too. Without an object, the adders of members return at once, so
    // only static functions are added.
    for (const Marked& one : marked_) {
        if (IsA(type, *one.type)) one.add(*this, object);
    }
}

Texts Commands::Suggestions(std::string_view text) const {
    const Line line = Parse(text);
    if (line.command.empty()) return {};
    if (!line.arguments) {
        Texts names;
        for (const auto& [name, command] : all_) names.push_back(name);
        return Matching(names, line.command);
    }
    const auto command = all_.find(line.command);
    if (command == all_.end()) return {};
    // "give 3, sw" has two arguments, so the source for parameter 1 is asked for texts that match
    // "sw".
    const auto source = command->second.suggestions.find(static_cast<int>(line.arguments->size()) - 1);
    return source == command->second.suggestions.end() ? Texts() : Matching(source->second(), line.arguments->back());
}

std::string Commands::Complete(std::string_view text, const std::string& suggestion) {
    const Line line = Parse(text);
    if (!line.arguments) return suggestion;
    std::string completed = line.command + " ";
    // All arguments but the last are kept, so "give 3, sw" with "sword" becomes "give 3, sword".
    for (size_t i = 0; i + 1 < line.arguments->size(); ++i) completed += line.arguments->at(i) + ", ";
    return completed + suggestion;
}

bool Commands::Run(std::string_view text, const Print& print) const {
    const Line line = Parse(text);
    const auto found = all_.find(line.command);
    if (found == all_.end()) {
        print(LogKind::Error, "Unknown command: " + line.command);
        return true;
    }
    const Command& command = found->second;
    const Texts arguments = line.arguments.value_or(Texts());
    if (command.call) {
        // A function without parameters skips this check, since "help " already counts as one
        // empty argument.
        if (command.parameters > 0 && static_cast<int>(arguments.size()) != command.parameters) {
            print(LogKind::Error, "Wrong number of parameters!");
            return false;
        }
        if (!command.call(arguments)) {
            print(LogKind::Error, "Something wrong with parameter(s)!");
            return false;
        }
        return true;
    }
    // A value is read by its bare name and set by one argument. After a change the typed text is
    // printed, not what get() returns.
    if (line.arguments) {
        if (arguments.size() != 1) {
            print(LogKind::Error, "Wrong number of parameters!");
            return false;
        }
        if (!command.set) {
            print(LogKind::Warning, fmt::format("Property '{}' has no setter", line.command));
            return false;
        }
        if (!command.set(arguments[0])) {
            print(LogKind::Error, "Something wrong with parameter!");
            return false;
        }
    }
    print(LogKind::Log, fmt::format("{} = {}", line.command, line.arguments ? arguments[0] : command.get()));
    return true;
}

std::string Commands::Help() const {
    size_t width = 0;
    for (const auto& [name, command] : all_) width = std::max(width, name.size());
    std::string functions, values;
    for (const auto& [name, command] : all_)
        (command.call ? functions : values) += fmt::format("\n{:<{}}{}", name, width + 3, command.about);
    return (functions.empty() ? "" : "Commands:" + functions) + (values.empty() ? "" : "\n\n\nValues:" + values);
}

void History::Add(const std::string& line) {
    if (lines_.empty() || lines_.back() != line) lines_.push_back(line);
    // One past the last line, so that the next step up gives the newest line.
    at_ = static_cast<int>(lines_.size());
}

const std::string* History::Step(int by) {
    if (lines_.empty()) return nullptr;
    at_ = std::clamp(at_ + by, 0, static_cast<int>(lines_.size()) - 1);
    return &lines_[static_cast<size_t>(at_)];
}

}  // namespace DeduzUrazod::Console
