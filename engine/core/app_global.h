// Global state of the program: its process, the shape of the screen, how a finger is measured, and whether
// the player is heard. Main thread only.
#pragma once
#include <array>
#include <optional>

#include "platform/base/event.h"
#include "platform/base/math.h"

namespace DeduzUrazod {

enum class Platform { Windows = 0, OsX = 1, IOS = 2, Google = 3, Amazon = 4 };

class AppGlobal {
  public:
    static constexpr DeduzUrazod::Platform Platform = DeduzUrazod::Platform::Google;

    static bool IsAppQuitting();  // or restarting in place; services that end needn't clean up then
    static void SetAppQuittingFlag(bool value);
    // Set by developers in the preference "SandboxMode": services use their test accounts.
    static bool IsSandbox();
    static void UpdateSandboxModeFlag();

    // --- The screen
    static float ScreenAspectRatio();  // width / height
    static bool IsPhone();             // less than 7 inches
    static bool IsExtraWide();
    // The area without notches and bars, in shares of the screen from the lower left; nothing if that is all of it.
    // Objects at an edge keep off them by a component: OffTheEdge{}.
    static std::optional<Rect> SafeArea();
    static void FindSafeArea();    // anew, since the phone was turned or unfolded
    static Event<>& OnSafeArea();  // was found anew: what hangs at an edge lies elsewhere

    // Once a start, before anybody asks for the safe area or for fingers.
    static void InitAppVars();

    // --- Fingers
    static float TouchDragDistance();  // pixels from which on a press is a drag
    static constexpr float MouseDragDistance = 10;
    static constexpr float DoubleClickTimeout = 0.3f;

    // The distance of a held thing from the finger, in pixels of a scene that shows `viewHeight` units as
    // `camHeightPix`.
    static Vector2 GetFingerShift(bool leftHand);
    static void CalcFingerShift(float camHeightPix, float viewHeight);
    // The area that a finger covers, as a polygon of whole coordinates round (0, 0).
    static constexpr int TouchPolySideCount = 12;
    struct TouchPolygon {
        float radius = 0;
        double area = 0;
        std::array<Vector2, TouchPolySideCount> points;
    };
    static const TouchPolygon& TouchPoly();
    static void CalcTouchPoly(float camHeightPix, float viewHeight);

    // --- Whether the player is heard: by widgets, and by what lies in scenes (InputManager asks for that)
    static bool InputEnabled();
    static void SetInputEnabled(bool enabled);
    static bool UserControlsEnabled();  // both
    static void SetUserControlsEnabled(bool enabled);
    static void UserControlsPushState();
    static void UserControlsPopState();

    static void PauseAllAudio(bool pause);

    static void Describe();
};

}  // namespace DeduzUrazod
