// The window on a desktop: portrait, of any size. Its events become touches, keys and text, as on a phone.
#pragma once
#include <string>

#include "platform/base/math.h"

struct SDL_Window;
struct SDL_TouchFingerEvent;
union SDL_Event;

namespace pond {
struct Device;
}

namespace pond::app {

class App;

class Window {
  public:
    // Throws std::runtime_error with a message for the user. A hidden window is only for taking screenshots.
    Window(const std::string& title, bool isHidden);
    ~Window();
    Window(const Window&) = delete;

    SDL_Window* Handle() const { return window_; }
    Vector2 Pixels() const;
    void ReadDevice(Device& device) const;                 // adds its screen and graphics chip, once drawing is set up
    void HandleEvents(App& app);                           // handles all pending events
    void WaitForEvent(double seconds);                     // sleeps, but not longer than until the next event
    double FrameSeconds() const { return frameSeconds_; }  // at most 1 / 60, except on slower displays

  private:
    void HandleEvent(App& app, const SDL_Event& event);
    void HandleMouse(const SDL_Event& event);
    void HandleFinger(const SDL_TouchFingerEvent& event) const;
    void Resized() const;
    Vector2 ToPixels(int x, int y) const;

    SDL_Window* window_ = nullptr;
    int keyboardListener_ = 0;
    double frameSeconds_ = 1.0 / 60;
};

}  // namespace pond::app
