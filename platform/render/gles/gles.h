// Draws with OpenGL ES 3.0 into a window, or without one into a picture that can be read.
#pragma once
#include <memory>

#include "platform/render/device.h"

struct SDL_Window;

namespace gfx {

// The window must have been made for OpenGL, and outlives the device. Throws std::runtime_error with a sentence for
// people.
std::unique_ptr<Device> MakeGles(SDL_Window* window);
void ChooseGles();  // before the window is made

}  // namespace gfx
