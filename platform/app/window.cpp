/*
 * Opens the SDL window and translates its events into calls of the game's input, screen and app.
 * HandleEvents() empties SDL's queue and sends each event through HandleEvent(), which passes
 * mouse and finger events on to their own methods. Both convert positions to drawable pixels
 * counted from the lower left corner. The constructor also derives the duration of a frame from
 * the display's refresh rate, and the destructor shuts SDL down, so the window must outlive all
 * other use of SDL.
 */
#include "platform/app/window.h"

#include <SDL.h>
#include <fmt/format.h>

#include "platform/app/app.h"
#include "platform/input/input.h"
#include "platform/kits/phone.h"
#include "platform/objects/redraw.h"
#include "platform/outside/environment.h"
#include "platform/render/gles/gles.h"
#include "platform/ui/canvas.h"

namespace pond::app {
namespace {

// Keys not listed give nothing and are ignored by HandleEvent(); typed characters arrive
// separately as SDL_TEXTINPUT.
std::optional<Key> KeyOf(const SDL_Keysym& key) {
    if (key.scancode == SDL_SCANCODE_GRAVE) return Key::BackQuote;  // left of 1; what it types depends on the layout
    switch (key.sym) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK: return Key::Escape;
        case SDLK_RETURN:
        case SDLK_KP_ENTER: return Key::Enter;
        case SDLK_TAB: return Key::Tab;
        case SDLK_UP: return Key::Up;
        case SDLK_DOWN: return Key::Down;
        case SDLK_LEFT: return Key::Left;
        case SDLK_RIGHT: return Key::Right;
        case SDLK_HOME: return Key::Home;
        case SDLK_END: return Key::End;
        case SDLK_BACKSPACE: return Key::Backspace;
        case SDLK_DELETE: return Key::Delete;
        default: return {};
    }
}

// Returns a size with the aspect ratio of a phone, as high as the desktop allows.
Vector2 FirstSize(bool isHidden) {
    if (isHidden) {
        const Vector2 asked = phone::ScreenSize();
        return asked.x >= 1 && asked.y >= 1 ? asked : Screen::reference;
    }
    // These values remain if SDL can't tell the desktop's size; the window is then at most 720
    // high, 0.9 of 800.
    SDL_Rect desktop{0, 0, 1280, 800};
    SDL_GetDisplayUsableBounds(0, &desktop);
    const float height = std::min(static_cast<float>(desktop.h) * 0.9f, Screen::reference.y);
    return {height * Screen::reference.x / Screen::reference.y, height};
}

}  // namespace

Window::Window(const std::string& title, bool isHidden) {
    if (isHidden) {
        // Replaces a value the user may have set. SDL_GetHint() also reads this variable, so the
        // check for an unwanted offscreen driver below doesn't reject a hidden window.
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // its events aren't read, so Ctrl+C must end the process
    }
    // Otherwise SDL would also report each touch as a mouse event, and it would reach the input
    // twice.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    if (SDL_Init(SDL_INIT_VIDEO) != 0)
        throw std::runtime_error(fmt::format("No display is available: {}", SDL_GetError()));
    // Without a reachable display, SDL chooses an invisible one by itself.
    if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) && std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen")
        throw std::runtime_error("No display is available: check the variable DISPLAY or WAYLAND_DISPLAY.");
    // Must precede the creation of the window, when SDL applies the attributes for OpenGL.
    gfx::ChooseGles();
    const Vector2 size = FirstSize(isHidden);
    window_ =
        SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, static_cast<int>(size.x),
                         static_cast<int>(size.y), SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window_) throw std::runtime_error(fmt::format("The game's window can't be opened: {}", SDL_GetError()));
    SDL_SetWindowMinimumSize(window_, 240, 240);
    // SDL turns text input on by itself on desktops. Here it is on only while the game asks for a
    // keyboard.
    SDL_StopTextInput();
    keyboardListener_ = TheInput().OnKeyboard.Add([](bool isShown) {
        if (isShown)
            SDL_StartTextInput();
        else
            SDL_StopTextInput();
    });
    SDL_DisplayMode mode;
    if (SDL_GetWindowDisplayMode(window_, &mode) == 0 && mode.refresh_rate > 0) {
        // Faster displays show each frame for as many refreshes as leave 60 frames per second.
        const int refreshes = std::max(1, (mode.refresh_rate + 1) / 60);
        frameSeconds_ = static_cast<double>(refreshes) / mode.refresh_rate;
    }
    // Gives the screen its size at once, without waiting for a first event.
    Resized();
}

Window::~Window() {
    // The listener calls SDL, so it goes before SDL is shut down.
    TheInput().OnKeyboard.Remove(keyboardListener_);
    SDL_DestroyWindow(window_);
    SDL_Quit();
}

// On high-density displays this is larger than the window's size in desktop units. At least 1 by
// 1, so that sizes derived from it can be divided by.
Vector2 Window::Pixels() const {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window_, &width, &height);
    return {static_cast<float>(std::max(width, 1)), static_cast<float>(std::max(height, 1))};
}

// Only replaces defaults, since the settings file may have defined other values.
void Window::ReadDevice(Device& device) const {
    constexpr float minDensity = 50, maxDensity = 1000;  // projectors and some TVs report a wrong size
    const Device defaults;
    float dotsPerInch = 0;
    SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window_), &dotsPerInch, nullptr, nullptr);
    // If SDL can't tell the density, it stays 0 and fails this check, so the device keeps its
    // value.
    const bool isPlausible = dotsPerInch >= minDensity && dotsPerInch <= maxDensity;
    // A value equal to the default counts as not set, even if the settings file gave it.
    if (isPlausible && device.dpi == defaults.dpi) device.dpi = static_cast<int>(std::lround(dotsPerInch));
    if (device.graphics == defaults.graphics) device.graphics = gfx::GraphicsChip();
}

void Window::Resized() const {
    TheScreen().SetPixels(Pixels());
    Redraw();
}

// With a null event, SDL leaves the event in the queue for HandleEvents(). The time is cut to
// whole milliseconds, so less than 0.001 doesn't wait at all.
void Window::WaitForEvent(double seconds) { SDL_WaitEventTimeout(nullptr, static_cast<int>(seconds * 1000)); }

void Window::HandleEvents(App& app) {
    SDL_Event event;
    while (SDL_PollEvent(&event)) HandleEvent(app, event);
}

void Window::HandleEvent(App& app, const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT: return app.Quit();
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
        case SDL_MOUSEMOTION: return HandleMouse(event);
        case SDL_FINGERDOWN:
        case SDL_FINGERUP:
        case SDL_FINGERMOTION: return HandleFinger(event.tfinger);
        case SDL_KEYDOWN:
            // SDL repeats this event while a key is held, and the repeats are passed on too.
            if (const auto key = KeyOf(event.key.keysym)) TheInput().PressKey(*key);
            return;
        case SDL_KEYUP:
            if (const auto key = KeyOf(event.key.keysym)) TheInput().ReleaseKey(*key);
            return;
        case SDL_APP_LOWMEMORY: return phone::OnLowMemory().Raise();
        case SDL_TEXTINPUT: return TheInput().Type(event.text.text);
        // Handled by the switch below, as event.window is only valid for this type.
        case SDL_WINDOWEVENT: break;
        default: return;
    }
    switch (event.window.event) {
        // Unlike SDL_WINDOWEVENT_RESIZED, this also comes when the program itself changes the
        // size.
        case SDL_WINDOWEVENT_SIZE_CHANGED: return Resized();
        case SDL_WINDOWEVENT_EXPOSED: return Redraw();
        case SDL_WINDOWEVENT_FOCUS_GAINED: return app.SetFocus(true);
        case SDL_WINDOWEVENT_FOCUS_LOST:
            for (const int64_t source : {0, 1}) TheInput().Cancel(source);  // SDL may not report the mouse's release
            return app.SetFocus(false);
        case SDL_WINDOWEVENT_MINIMIZED: return app.SetPaused(true);
        case SDL_WINDOWEVENT_RESTORED: return app.SetPaused(false);
        default: return;
    }
}

// SDL gives mouse positions from the upper left corner, in units of the desktop.
Vector2 Window::ToPixels(int x, int y) const {
    int width = 1, height = 1;
    SDL_GetWindowSize(window_, &width, &height);
    const Vector2 pixels = Pixels();
    // With a window of 400 x 800 and 800 x 1600 pixels, the mouse at (100, 200) gives x = 100 *
    // 800 / 400 = 200 and y = 1600 - 200 * 1600 / 800 = 1200.
    return {static_cast<float>(x) * pixels.x / static_cast<float>(width),
            pixels.y - static_cast<float>(y) * pixels.y / static_cast<float>(height)};
}

void Window::HandleMouse(const SDL_Event& event) {
    // Movement is passed on whether or not a button is down.
    if (event.type == SDL_MOUSEMOTION) return TheInput().MoveMouse(ToPixels(event.motion.x, event.motion.y));
    if (event.button.button != SDL_BUTTON_LEFT) return;
    const Vector2 position = ToPixels(event.button.x, event.button.y);
    if (event.type == SDL_MOUSEBUTTONUP) return TheInput().ReleaseMouse(position);
    TheInput().PressMouse(position, (SDL_GetModState() & KMOD_CTRL) != 0);
}

void Window::HandleFinger(const SDL_TouchFingerEvent& event) const {
    // SDL gives finger positions as fractions of the window from the upper left corner: (0.25,
    // 0.25) on 800 x 1600 pixels becomes (200, 1200).
    const Vector2 pixels = Pixels(), position{event.x * pixels.x, (1 - event.y) * pixels.y};
    const int64_t source = event.fingerId + 2;  // 0 and 1 belong to the mouse
    if (event.type == SDL_FINGERDOWN) TheInput().Press(source, position);
    if (event.type == SDL_FINGERMOTION) TheInput().Move(source, position);
    if (event.type == SDL_FINGERUP) TheInput().Release(source, position);
}

}  // namespace pond::app
