// Lists of steps: what a player, the phone and a tester do, one step a line. docs/playing.md tells them.
#pragma once
#include <filesystem>
#include <string>
#include <vector>

namespace app {

struct Step {
    int line;
    std::string name, rest;  // "wait", "0.5"
};

// The steps between a start of the program and its end.
struct Session {
    std::vector<Step> steps;
    bool isKilled = false;  // it ends at once, as by the system
    std::string phone;      // by name; empty for the first one
    bool WantsPictures() const;
};

// Steps after `quit`, `kill` or `phone` belong to the next session. Throws std::runtime_error with a sentence for people when
// the file can't be read.
std::vector<Session> ReadSteps(const std::filesystem::path& file);

// The arguments of a step. Throws std::runtime_error when something is missing or left over.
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

}  // namespace app
