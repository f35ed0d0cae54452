// Lists of steps, one per line: what the player, the device and a tester do. docs/playing.md describes them.
#pragma once
#include <filesystem>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/base/namespace.h"

namespace pond::app {

struct Step {
    int line;
    std::string name, rest;  // "wait", "0.5"
};

// The steps between one start of the program and its end.
struct Session {
    std::vector<Step> steps;
    bool isKilled = false;  // ends without any cleanup, as if killed by the system
    std::string phone;      // name of the device; empty for the first one
    bool TakesScreenshots() const;
};

// Steps after `quit`, `kill` or `phone` belong to the next session. Throws std::runtime_error with a message for the
// user if the file can't be read.
std::vector<Session> ReadSteps(const std::filesystem::path& file);

// The arguments of a step. Throws std::runtime_error if one is missing or left over.
class Words {
  public:
    explicit Words(std::string_view text) : rest_(text) {}
    std::string Next();  // one word, or several in quotes
    double NextNumber();
    bool IsEmpty() const { return rest_.empty(); }
    std::string Rest() { return std::string(std::exchange(rest_, {})); }
    void End() const;

  private:
    std::string_view rest_;
};

}  // namespace pond::app
