// Touches, keys and typed text. The window or a list of steps reports input; the game sees it from the next
// BeginFrame() on, unchanged during a frame. A press and a release each last at least one frame, even for a quick tap.
#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <deque>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/event.h"
#include "platform/base/math.h"

namespace pond {

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
    int finger = 0;    // a small number, which is reused
    Vector2 position;  // pixels, from the lower left
    Vector2 delta;     // since the last frame
    TouchPhase phase = TouchPhase::Began;
    double came = 0;  // real time of the press
};
// A press that follows a tap within this time is the second half of a double tap, meant for what was there before.
constexpr double doubleTapSeconds = 0.4;

// The keys that the game uses.
enum class Key { Escape, Enter, Tab, Up, Down, Left, Right, Home, End, Backspace, Delete, BackQuote, Count };

// A system dialog in front of the game. It receives all input instead of the game, without waiting for the next frame.
class InputInterceptor {
  public:
    virtual void OnPress(Vector2 pixel) = 0;
    virtual void OnMove(Vector2 pixel) = 0;
    virtual void OnRelease(Vector2 pixel) = 0;
    virtual void OnBack() = 0;  // the Escape key

  protected:
    ~InputInterceptor() = default;
};

class Input {
  public:
    // --- For the window. `source` identifies a finger; 0 and 1 are reserved for the mouse.
    void Press(int64_t source, Vector2 position);
    void Move(int64_t source, Vector2 position);
    void Release(int64_t source, Vector2 position);
    void Cancel(int64_t source);
    // The left button acts as a finger. With `pinch`, a second finger moves in the opposite direction.
    void PressMouse(Vector2 position, bool pinch = false);
    void MoveMouse(Vector2 position);
    void ReleaseMouse(Vector2 position);
    void PressKey(Key key);  // called repeatedly while the key is held, as keyboards do
    void ReleaseKey(Key key);
    void Type(std::string_view text);
    // Called once per frame, before anything else. Raises OnTouch.
    void BeginFrame();

    // --- For the game
    const std::vector<Touch>& Touches() const { return touches_; }
    const Touch* Find(int finger) const;
    Vector2 PointerPosition() const { return pointer_; }  // current or last position of finger 0
    bool WasPressed(Key key) const { return keys_[static_cast<size_t>(key)].wentDown; }
    bool WasTyped(Key key) const { return keys_[static_cast<size_t>(key)].wasTyped; }  // also true for key repeats
    const std::string& TypedText() const { return text_; }
    // Clears the keys and text of this frame, so that no later handler sees them.
    void Reset();

    // Raised at the start of a frame, before any widget, for touches that were pressed, moved, released or cancelled.
    Event<Touch> OnTouch;

    // Shows the on-screen keyboard. On the desktop, keys also produce text from then on.
    void ShowKeyboard(bool show);
    bool IsKeyboardShown() const { return keyboard_; }
    Event<bool> OnKeyboard;  // for the window

    // Redirects all input to `front`; null ends that. For the game, all touches are cancelled and all keys released.
    void SetInputInterceptor(InputInterceptor* front);

  private:
    struct Report {
        TouchPhase phase;
        Vector2 position;
        double time;
    };
    struct Finger {
        int64_t source;
        int number;
        Vector2 position;
        double came = 0;
        std::deque<Report> reports;
    };
    struct KeyState {
        bool isDown = false, wentDown = false, wasTyped = false;
        bool pressed = false, released = false;  // reported since the last frame
    };
    void HandleTouch(int64_t source, TouchPhase phase, Vector2 position);
    int FreeNumber() const;
    bool Advance(Finger& finger);

    InputInterceptor* front_ = nullptr;
    std::vector<Finger> fingers_;
    std::vector<Touch> touches_;
    Vector2 pointer_;
    std::optional<Vector2> pinchCenter_;
    std::array<KeyState, static_cast<size_t>(Key::Count)> keys_;
    std::string text_, typed_;
    bool keyboard_ = false;
};

Input& TheInput();

}  // namespace pond
