#include "game/windows/style_kit.h"

void DescribeWindows() {
    using namespace Game::Windows;
    StyleKit::Describe();
    WindowLayer::Describe();
}
