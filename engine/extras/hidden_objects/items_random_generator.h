// Chooses random names according to a mix of difficulties.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

namespace DeduzUrazod {

class ItemsRandomGenerator {
  public:
    using Names = std::vector<std::string>;
    using Mix = std::map<int, int>;  // number of names by difficulty

    explicit ItemsRandomGenerator(std::function<float(const std::string&)> difficultyOf)
        : difficultyOf_(std::move(difficultyOf)) {}
    // Adds up to `count` names from `source`. If names of a difficulty are missing there, the nearest easier ones are
    // taken, then harder ones. Names beyond the mix have the default difficulty. Without a mix and with a negative
    // default, the difficulty is ignored.
    void FillListWithRandomItems(Names source, Names& target, int count, int defaultDifficulty = -1,
                                 const Mix& mix = {}) const;
    static void Describe();

  private:
    std::function<float(const std::string&)> difficultyOf_;
};

}  // namespace DeduzUrazod
