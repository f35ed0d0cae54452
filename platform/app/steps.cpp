/*
 * Turns a text file into sessions of steps, and splits the arguments of a step into words.
 * ReadSteps() cuts each line into a name and an unparsed rest; Words then consumes such a rest
 * from the front, one argument per call. Errors in arguments therefore appear only when the words
 * are taken, not when the file is read.
 */
#include "platform/app/steps.h"

#include <fmt/format.h>

#include <sstream>
#include <stdexcept>

#include "platform/base/numbers.h"
#include "platform/base/texts.h"
#include "platform/files/files.h"

namespace pond::app {

bool Session::TakesScreenshots() const {
    return std::ranges::any_of(steps, [](const Step& step) { return step.name == "shot" || step.name == "film"; });
}

std::vector<Session> ReadSteps(const std::filesystem::path& file) {
    const auto text = files::Read(file);
    if (!text) throw std::runtime_error(text.error().text);
    // There is at least one session, even for an empty file, so back() is valid below.
    std::vector<Session> sessions(1);
    std::string phone;
    bool isOver = false;
    std::istringstream lines(*text);
    std::string line;
    // Blank lines and comments count too, so that Step::line matches the file.
    for (int number = 1; std::getline(lines, line); ++number) {
        const std::string_view step = Trimmed(line);
        if (step.empty() || step.starts_with('#')) continue;
        // Without a space, find() returns npos and the whole line is the name: "wait 0.5" gives
        // "wait" and "0.5", "quit" gives "quit" and an empty rest.
        const size_t end = std::min(step.find(' '), step.size());
        const std::string name(step.substr(0, end)), rest(Trimmed(step.substr(end)));
        const bool endsSession = name == "quit" || name == "kill" || name == "phone";
        // A new session starts only when another step follows, so a final `quit` adds no empty
        // one. The phone is stored afterwards and thus applies to the next session.
        if (std::exchange(isOver, endsSession)) sessions.push_back({.phone = phone});
        if (name == "phone") phone = rest;
        if (endsSession)
            sessions.back().isKilled = name == "kill";
        else
            sessions.back().steps.push_back({number, name, rest});
    }
    return sessions;
}

// For `"a b" c`, returns `a b` and leaves `c`. Without a closing quote, the word runs to the end;
// empty quotes count as a missing argument.
std::string Words::Next() {
    const size_t quotes = rest_.starts_with('"') ? 1 : 0;
    const size_t end = std::min(rest_.find(quotes ? '"' : ' ', quotes), rest_.size());
    std::string word(rest_.substr(quotes, end - quotes));
    if (word.empty()) throw std::runtime_error("missing argument");
    rest_ = Trimmed(rest_.substr(std::min(end + 1, rest_.size())));
    return word;
}

double Words::NextNumber() {
    const std::string word = Next();
    const auto number = ParseNumber<double>(word);
    if (!number) throw std::runtime_error(fmt::format("\"{}\" is not a number", word));
    return *number;
}

void Words::End() const {
    if (!rest_.empty()) throw std::runtime_error(fmt::format("unexpected argument \"{}\"", rest_));
}

}  // namespace pond::app
