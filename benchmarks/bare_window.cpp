// The least that a program with a window does: it opens one, shows a picture of one colour, and ends; with an argument it
// stays until it is ended.
#include <unistd.h>

#include "platform/render/gles/gles.h"

#include <SDL.h>

int main(int argc, char**) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    SDL_Init(SDL_INIT_VIDEO);
    gfx::ChooseGles();
    SDL_Window* window = SDL_CreateWindow("Bare", 0, 0, 768, 1536, SDL_WINDOW_OPENGL);
    const auto device = gfx::MakeGles(window);
    device->Draw({}, {}, {768, 1536}, 1);
    device->Present();
    device->Read();
    if (argc > 1) pause();
}
