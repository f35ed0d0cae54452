// Shows progress as a bar and as a text: "3/10".
#pragma once
#include <cstdint>
#include <string>

#include "platform/base/namespace.h"

namespace pond {
class Slider;
class Text;
}  // namespace pond

namespace Game::UI {

std::string ProgressText(int64_t value, int64_t total);
void ShowProgress(Slider& bar, Text& text, int64_t value, int64_t total);  // a `total` of 0 gives a full bar

}  // namespace Game::UI
