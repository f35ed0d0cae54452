#include "game/hud/top_bar.h"
#include "game/windows/style_kit.h"

void DescribeWindows() {
    using namespace Game::Windows;
    StyleKit::Describe();
    TopBar::Describe();
    WindowLayer::Describe();
}
