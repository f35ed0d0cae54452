// Names for made-up players, from the lists of content/data/names/.
#pragma once
#include <string>
#include <vector>

namespace Game {

enum class Sex { Male = 0, Female = 1 };
enum class NameFormat { First, Last, Full };  // full: the first name, a blank, the last one

class RandomNameGen {
  public:
    RandomNameGen();  // reads the lists
    std::string Generate(Sex sex, NameFormat format) const;

  private:
    std::vector<std::string> male_, female_, last_;
};

}  // namespace Game
