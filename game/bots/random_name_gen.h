// Names for bots, from the lists in content/data/names/.
#pragma once
#include <string>
#include <vector>

namespace Game {

enum class Sex { Male = 0, Female = 1 };
enum class NameFormat { First, Last, Full };  // Full: first name, space, last name

class RandomNameGen {
  public:
    RandomNameGen();                                         // reads the lists
    std::string Generate(Sex sex, NameFormat format) const;  // throws std::invalid_argument for another format
    static void Describe();

  private:
    std::vector<std::string> male_, female_, last_;
};

}  // namespace Game
