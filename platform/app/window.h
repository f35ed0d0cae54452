// The window on a desktop: portrait, of any size. What the player does there becomes touches, keys and text, as on a
// phone.
#pragma once
#include "platform/base/math.h"

struct SDL_Window;
struct SDL_TouchFingerEvent;
union SDL_Event;

namespace app {

class App;

class Window {
  public:
    // Throws std::runtime_error with a sentence for people. A hidden one is only for drawing pictures.
    explicit Window(bool isHidden);
    ~Window();
    Window(const Window&) = delete;

    SDL_Window* Handle() const { return window_; }
    Vector2 Pixels() const;
    void Hear(App& app);                                   // everything that has happened
    void Rest(double seconds);                             // until then, or until something happens
    double FrameSeconds() const { return frameSeconds_; }  // of the display

  private:
    void Hear(App& app, const SDL_Event& event);
    void HearMouse(const SDL_Event& event);
    void HearFinger(const SDL_TouchFingerEvent& event) const;
    void Resized() const;
    Vector2 ToPixels(int x, int y) const;

    SDL_Window* window_ = nullptr;
    int keyboardListener_ = 0;
    double frameSeconds_ = 1.0 / 60;
};

}  // namespace app
