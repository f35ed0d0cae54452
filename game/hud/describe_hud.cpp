#include "game/hud/currency_animation_helper.h"
#include "game/hud/top_bar.h"
#include "game/hud/window_scale_animation.h"

namespace Game {

void DescribeHud() {
    UI::CurrencyAnimationHelper::Describe();
    UI::CurrencyCounter::Describe();
    Windows::TopBar::Describe();
    Windows::WindowScaleAnimation::Describe();
}

}  // namespace Game
