// Shows progress as a bar and as a text: "3/10".
#pragma once
#include <cstdint>
#include <string>

class Slider;
class Text;

namespace Game::UI {

std::string ProgressText(int64_t value, int64_t total);
void ShowProgress(Slider& bar, Text& text, int64_t value, int64_t total);  // a `total` of 0 gives a full bar

}  // namespace Game::UI
