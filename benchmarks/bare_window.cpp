// The minimum for a program with a window and sound: opens both, shows one colour, prints "shown", and waits to be
// killed.
#include <unistd.h>

#include <cstdio>

#include "platform/render/gles/gles.h"

#include <AL/alc.h>
#include <SDL.h>

using namespace pond;

int main() {
    constexpr int width = 345, height = 691;  // size of the game's window with SDL's offscreen driver
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    SDL_Init(SDL_INIT_VIDEO);
    gfx::ChooseGles();
    SDL_Window* window = SDL_CreateWindow("Bare window", 0, 0, width, height, SDL_WINDOW_OPENGL);
    const auto device = gfx::MakeGles(window);
    device->Draw({}, {}, {width, height}, 1);
    device->Present();
    device->Read();  // waits until the picture is finished
    if (ALCdevice* speakers = alcOpenDevice(nullptr)) alcMakeContextCurrent(alcCreateContext(speakers, nullptr));
    (void)fputs("shown\n", stderr);
    pause();
}
