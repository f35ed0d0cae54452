// A random choice of names that follows a wanted mix of difficulties.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

namespace DeduzUrazod {

class ItemsRandomGenerator {
  public:
    using Names = std::vector<std::string>;
    using Mix = std::map<int, int>;  // how many of each difficulty

    explicit ItemsRandomGenerator(std::function<float(const std::string&)> difficultyOf)
        : difficultyOf_(std::move(difficultyOf)) {}
    // Adds up to `count` names of the source. What the mix doesn't name, or the source doesn't have, is taken from the
    // nearest difficulties, the easier ones first. Without a mix and with a default below 0 the difficulty doesn't count.
    void FillListWithRandomItems(Names source, Names& target, int count, int defaultDifficulty = -1,
                                 const Mix& mix = {}) const;

  private:
    std::function<float(const std::string&)> difficultyOf_;
};

}  // namespace DeduzUrazod
