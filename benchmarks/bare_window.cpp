// The least that a program with a window does: it opens one, shows a picture of one colour, says so, and stays until it is
// ended.
#include <unistd.h>

#include <cstdio>

#include "platform/render/gles/gles.h"

#include <SDL.h>

int main() {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    SDL_Init(SDL_INIT_VIDEO);
    gfx::ChooseGles();
    SDL_Window* window = SDL_CreateWindow("Bare", 0, 0, 768, 1536, SDL_WINDOW_OPENGL);
    const auto device = gfx::MakeGles(window);
    device->Draw({}, {}, {768, 1536}, 1);
    device->Present();
    device->Read();  // the picture is finished
    (void)fputs("shown\n", stderr);
    pause();
}
