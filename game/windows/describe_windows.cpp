#include "game/windows/style_kit.h"
#include "game/windows/top_bar.h"

void DescribeWindows() {
    using namespace Game::Windows;
    StyleKit::Describe();
    TopBar::Describe();
    WindowLayer::Describe();
}
