// Global state of the app: whether it is quitting, the shape of the screen, touch distances, and whether input is
// enabled. Main thread only.
#pragma once
#include <array>
#include <optional>

#include "platform/base/event.h"
#include "platform/base/math.h"
#include "platform/content/graph_profile.h"

namespace DeduzUrazod {

enum class Platform { Windows = 0, OsX = 1, IOS = 2, Google = 3, Amazon = 4 };

class AppGlobal {
  public:
    static constexpr DeduzUrazod::Platform Platform = DeduzUrazod::Platform::Google;

    static bool IsAppQuitting();  // also true during a restart in place; services then needn't clean up
    static void SetAppQuittingFlag(bool value);
    // Whether services use their test accounts. Developers enable this with the preference "SandboxMode".
    static bool IsSandbox();
    static void UpdateSandboxModeFlag();

    // --- Screen
    static float ScreenAspectRatio();  // width / height
    static bool IsPhone();             // diagonal below 7 inches
    static bool IsExtraWide();
    static const GraphProfile& GraphResProfile();  // the largest that suits the device
    // The area free of notches and system bars, as fractions of the screen from its lower left corner; nullopt if that
    // is the whole screen. Objects at the edge of the screen stay inside it with the component OffTheEdge{}.
    static std::optional<Rect> SafeArea();
    static void UpdateSafeArea();         // recomputes it, after the device was rotated or unfolded
    static Event<>& OnSafeAreaChanged();  // raised by UpdateSafeArea()

    // Called once per start, before the safe area and the touch distances are used.
    static void InitAppVars();

    // --- Touch
    static float TouchDragDistance();  // in pixels, before a press becomes a drag
    static constexpr float MouseDragDistance = 10;
    static constexpr float DoubleClickTimeout = 0.3f;

    // Offset of a dragged object from the finger, in world units of the active camera.
    static Vector2 GetFingerShift(bool leftHand);
    static void CalcFingerShift(float viewHeight, float viewPixels);
    // The area that a finger covers: a polygon around (0, 0), with whole numbers, in world units of the active camera.
    static constexpr int TouchPolySideCount = 12;
    struct TouchPolygon {
        float radius = 0;
        double area = 0;
        std::array<Vector2, TouchPolySideCount> points;
    };
    static const TouchPolygon& TouchPoly();
    static void CalcTouchPoly(float viewHeight, float viewPixels);

    // --- Whether input is enabled: for widgets, and for objects in scenes, which InputManager checks
    static bool InputEnabled();
    static void SetInputEnabled(bool enabled);
    static bool UserControlsEnabled();  // true if both are enabled
    static void SetUserControlsEnabled(bool enabled);
    static void UserControlsPushState();
    static void UserControlsPopState();

    static void PauseAllAudio(bool pause);  // everything, as during an ad
    // Raised when a script pauses or resumes what is playing. The script can play other sounds and videos meanwhile.
    static Event<bool>& OnAudioPaused();

    static void Describe();
};

// Disables the player's input during its lifetime.
class ControlsOff {
  public:
    ControlsOff() {
        AppGlobal::UserControlsPushState();
        AppGlobal::SetUserControlsEnabled(false);
    }
    ControlsOff(const ControlsOff&) = delete;
    ~ControlsOff() { AppGlobal::UserControlsPopState(); }
};

}  // namespace DeduzUrazod
