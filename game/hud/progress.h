// How far something is, as a bar and in words: "3/10".
#pragma once
#include <cstdint>
#include <string>

class Slider;
class Text;

namespace Game::UI {

std::string ProgressText(int64_t value, int64_t total);
void ShowProgress(Slider& bar, Text& text, int64_t value, int64_t total);  // what needs nothing is full

}  // namespace Game::UI
