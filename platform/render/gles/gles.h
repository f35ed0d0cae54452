// Draws with OpenGL ES 3.0 into a window, which may be hidden: the frames can be read back.
#pragma once
#include <memory>
#include <string>

#include "platform/render/device.h"

struct SDL_Window;

namespace pond::gfx {

// The window must be created for OpenGL and outlive the device. Throws std::runtime_error with a readable message.
std::unique_ptr<Device> MakeGles(SDL_Window* window);
void ChooseGles();           // call before the window is created
std::string GraphicsChip();  // name of the chip that draws; a device must exist

}  // namespace pond::gfx
