// Plays the game from a file, as a player, the phone and a tester would: one step a line. docs/playing.md lists them.
#pragma once
#include <filesystem>
#include <string>
#include <vector>

namespace app {

class App;

struct Step {
    int line;
    std::string name, rest;  // "wait", "0.5"
};

class Steps {
  public:
    // Without a path there are none. Throws std::runtime_error with a sentence for people when it can't be read.
    explicit Steps(std::filesystem::path file);
    bool WantPictures() const;
    // False, with an error line, after the first step that can't be done.
    bool Play(App& app) const;

  private:
    std::filesystem::path file_;
    std::vector<Step> steps_;
};

}  // namespace app
