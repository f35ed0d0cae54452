#include "platform/base/describe.h"
#include "platform/objects/scenes.h"

void DescribeObjects() {
    Class<Object> object("Game.Object");
    Class<Component> component("Game.Component");
    Class<Scene> scene("Game.Scene");
}
