// Fingers, keys and typed text. The window or a list of steps reports what happens; the game sees it from the next
// BeginFrame on, and it stays the same for the whole frame. A press and a release each last a whole frame, however
// quick the tap was.
#pragma once
#include <deque>

#include "platform/base/event.h"
#include "platform/base/math.h"

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
    int finger = 0;    // small and used again
    Vector2 position;  // pixels, from the lower left
    Vector2 delta;     // since the last frame
    TouchPhase phase = TouchPhase::Began;
    double came = 0;  // when the finger did, in real time: it may have had to wait
};
// A finger that comes sooner after a tap is the second half of a double tap: it was meant for what stood there before.
constexpr double quickTap = 0.4;  // seconds

// The keys that the game asks for.
enum class Key { Escape, Enter, Tab, Up, Down, Left, Right, Home, End, Backspace, Delete, BackQuote, Count };

// A dialog of the phone lies over the game and hears the player in its place, at once.
class InputFront {
  public:
    virtual void OnPress(Vector2 pixel) = 0;
    virtual void OnMove(Vector2 pixel) = 0;
    virtual void OnRelease(Vector2 pixel) = 0;
    virtual void OnBack() = 0;  // the key Escape

  protected:
    ~InputFront() = default;
};

class Input {
  public:
    // --- For whoever hears the player. `source` is any number that tells fingers apart, but not 0 or 1: those are the
    // mouse.
    void Press(int64_t source, Vector2 position);
    void Move(int64_t source, Vector2 position);
    void Release(int64_t source, Vector2 position);
    void Cancel(int64_t source);
    // The left button is a finger. With `pinch` a second one moves the opposite way.
    void PressMouse(Vector2 position, bool pinch = false);
    void MoveMouse(Vector2 position);
    void ReleaseMouse(Vector2 position);
    void PressKey(Key key);  // also again and again while it is held, as keyboards do
    void ReleaseKey(Key key);
    void Type(std::string_view text);
    // Once a frame, before anything else. Raises the events below.
    void BeginFrame();

    // --- For the game
    const std::vector<Touch>& Touches() const { return touches_; }
    const Touch* Find(int finger) const;
    Vector2 PointerPosition() const { return pointer_; }  // of finger 0, or where it was last
    bool WentDown(Key key) const { return keys_[static_cast<size_t>(key)].wentDown; }
    bool WasTyped(Key key) const { return keys_[static_cast<size_t>(key)].wasTyped; }  // also while it is held
    const std::string& TypedText() const { return text_; }
    // Nobody sees keys and text of this frame any more.
    void Reset();
    // While it waits, new touches and keys aren't told; the game hears them afterwards. Who is touching already goes on.
    void SetWaiting(bool isWaiting) { isWaiting_ = isWaiting; }

    // Raised at the beginning of the frame, before any widget hears of it: pressed, moved, released or cancelled.
    Event<Touch> OnTouch;

    // The on-screen keyboard; on the desktop the keys count from then on as text.
    void ShowKeyboard(bool show);
    bool IsKeyboardShown() const { return keyboard_; }
    Event<bool> OnKeyboard;  // for the window

    // For the game, all fingers are cancelled and all keys are up then. Null: it hears the player again.
    void SetFront(InputFront* front);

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
        bool isDown = false;  // seen by the game
        double came = 0;
        std::deque<Report> reports;
    };
    struct KeyState {
        bool isDown = false, wentDown = false, wasTyped = false;
        bool pressed = false, released = false;  // reported since the last frame
    };
    void Hear(int64_t source, TouchPhase phase, Vector2 position);
    int FreeNumber() const;
    bool Advance(Finger& finger);

    InputFront* front_ = nullptr;
    std::vector<Finger> fingers_;
    std::vector<Touch> touches_;
    Vector2 pointer_;
    std::optional<Vector2> pinchCenter_;
    std::array<KeyState, static_cast<size_t>(Key::Count)> keys_;
    std::string text_, typed_;
    bool keyboard_ = false;
    bool isWaiting_ = false;
};

Input& TheInput();
