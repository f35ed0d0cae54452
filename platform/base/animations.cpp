#include "platform/base/animations.h"
void MoveTweens(double) {}
void Animations::CancelAllOf(Owner&) {}
