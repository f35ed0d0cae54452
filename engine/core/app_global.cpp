/*
 * Keeps the app's global state in one State object and derives screen and touch measures from the
 * screen's pixels, its density and the graphics profile. InitAppVars() sets up the safe area, the
 * controls and the drag distance. The finger shift and the touch polygon depend on the camera's
 * view, so they stay zero until CalcFingerShift() and CalcTouchPoly() are called, and must be
 * recalculated when the view changes. Whether controls are enabled is split between the pointers
 * and a flag here, and a stack saves both together. Describe() registers all this under names for
 * scripts.
 */
#include "engine/core/app_global.h"

#include <fmt/format.h>

#include "platform/app/app.h"
#include "platform/audio/audio.h"
#include "platform/base/log.h"
#include "platform/kits/phone.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"
#include "platform/ui/pointers.h"

namespace DeduzUrazod {
namespace {

// One entry of the stack. The two flags are kept apart because SetInputEnabled() changes only the
// second, so they can differ.
struct UserControlsState {
    bool uiEnabled, inputEnabled;
};

// An empty isSandbox means that the preference hasn't been read yet. An empty safeArea means the
// whole screen, and is also the value before the first UpdateSafeArea().
struct State {
    bool isQuitting = false;
    std::optional<bool> isSandbox;
    std::optional<Rect> safeArea;
    Event<> onSafeArea;
    float touchDragDistance = 0;
    Vector2 fingerShift;
    AppGlobal::TouchPolygon touchPoly;
    bool isInputEnabled = true;
    std::vector<UserControlsState> controls;
    Event<bool> onAudioPaused;
};
// Created at the first call, so the order in which other files initialize their statics doesn't
// matter.
State& The() {
    static State state;
    return state;
}

constexpr float dragThresholdMm = 3;
constexpr float dragThresholdPix = 25;  // of the smallest graphics profile, if the pixel density is unknown

// For example, 254 dpi gives 100 pixels per centimetre.
constexpr float centimetresPerInch = 2.54f;
// 0 if the pixel density is unknown.
float PixelsPerCentimetre() { return static_cast<float>(TheEnvironment().device.dpi) / centimetresPerInch; }

}  // namespace

bool AppGlobal::IsAppQuitting() { return The().isQuitting; }
void AppGlobal::SetAppQuittingFlag(bool value) { The().isQuitting = value; }

// Reads the preference once. A later change to it has no effect until UpdateSandboxModeFlag() is
// called.
bool AppGlobal::IsSandbox() {
    if (!The().isSandbox) UpdateSandboxModeFlag();
    return *The().isSandbox;
}
void AppGlobal::UpdateSandboxModeFlag() { The().isSandbox = app::TheApp().GetPreferences().GetInt("SandboxMode") != 0; }

float AppGlobal::ScreenAspectRatio() { return TheScreen().Pixels().x / TheScreen().Pixels().y; }
bool AppGlobal::IsPhone() {
    constexpr float inches = 7;
    const auto dpi = static_cast<float>(TheEnvironment().device.dpi);
    // Compares the diagonal in pixels, which avoids a division by an unknown density of 0; such a
    // device doesn't count as a phone. 2400 x 1080 pixels at 400 dpi have a diagonal of about
    // 2632, less than 2800, so that is a phone.
    return dpi > 0 && TheScreen().Pixels().Length() < inches * dpi;
}
bool AppGlobal::IsExtraWide() { return ScreenAspectRatio() > 2; }

const GraphProfile& AppGlobal::GraphResProfile() {
    const Vector2 screen = TheScreen().Pixels();
    // Uses the longer side, so rotating the device doesn't change the profile.
    return GraphProfilesConsts::ChooseFor(TheEnvironment().device.memory, std::max(screen.x, screen.y));
}

std::optional<Rect> AppGlobal::SafeArea() { return The().safeArea; }

Event<>& AppGlobal::OnSafeAreaChanged() { return The().onSafeArea; }

// Some devices report an empty area until they know the real one.
void AppGlobal::UpdateSafeArea() {
    const Rect safe = phone::SafeArea();
    // The pixels outside the area in each direction. A safe height of 0.96 on a screen 2400 pixels
    // high leaves 96 of them.
    const Vector2 covered = (Vector2(1, 1) - safe.Size()) * TheScreen().Pixels();
    // The sum is finite only if both parts are, so one test catches NaN and infinity in either.
    const bool isKnown = std::isfinite(covered.x + covered.y) && safe.width > 0 && safe.height > 0;
    // Less than one pixel in both directions is taken for rounding, and the area for the whole
    // screen.
    const bool isAllOfIt = !isKnown || (covered.x < 1 && covered.y < 1);
    The().safeArea = isAllOfIt ? std::nullopt : std::optional(safe);
    // The screen needs a real rectangle, so it gets the full one in place of nullopt.
    TheScreen().SetSafeArea(SafeArea().value_or(Rect{0, 0, 1, 1}));
    const auto textOf = [](Rect area, Vector2 unit) {
        return fmt::format("{}, {}, {} x {}", area.x * unit.x, area.y * unit.y, area.width * unit.x,
                           area.height * unit.y);
    };
    // Logs the reported area in pixels even if it was rejected, then the fractions in use or
    // "null".
    LogInfo("SafeArea: {} / {}", textOf(safe, TheScreen().Pixels()), isAllOfIt ? "null" : textOf(safe, {1, 1}));
    // Comes last, so that listeners already see the new area here and in TheScreen(). It is raised
    // even if the area is the same as before.
    The().onSafeArea.Raise();
}

void AppGlobal::InitAppVars() {
    UpdateSafeArea();
    SetUserControlsEnabled(true);  // a script may have disabled them before a restart
    const float density = PixelsPerCentimetre();
    const auto ppu = static_cast<float>(GraphResProfile().ppu);
    LogInfo("Selected resources ppu: {}", ppu);
    // The threshold is in millimetres and the density per centimetre, hence the 10: at 160 pixels
    // per centimetre, 3 mm are 48 pixels. Without a density, the threshold grows with the
    // profile's ppu.
    The().touchDragDistance = density > 0 ? density * dragThresholdMm / 10 : dragThresholdPix * ppu;
    // The pointers take whole pixels, while TouchDragDistance() keeps the fraction.
    ThePointers().SetDragThreshold(static_cast<int>(std::nearbyint(The().touchDragDistance)));
    LogInfo("TouchDragDistance = {}", The().touchDragDistance);
}
float AppGlobal::TouchDragDistance() { return The().touchDragDistance; }

Vector2 AppGlobal::GetFingerShift(bool leftHand) {
    const Vector2 shift = The().fingerShift;
    // Mirrored for the left hand: (-80, 40) becomes (80, 40).
    return leftHand ? Vector2{-shift.x, shift.y} : shift;
}
void AppGlobal::CalcFingerShift(float viewHeight, float viewPixels) {
    constexpr Vector2 centimetres{-1, 0.5f}, fallback{40, 20};
    const float density = PixelsPerCentimetre();
    // viewHeight / viewPixels turns pixels into world units, so viewPixels must not be 0. With 160
    // pixels per centimetre and a view 768 units high on 1536 pixels, (-160, 80) becomes (-80,
    // 40).
    const Vector2 shift = (density > 0 ? centimetres * density : fallback) * (viewHeight / viewPixels);
    // Cuts towards zero, so the shift has the same size for both hands.
    The().fingerShift = {std::trunc(shift.x), std::trunc(shift.y)};
}

const AppGlobal::TouchPolygon& AppGlobal::TouchPoly() { return The().touchPoly; }
void AppGlobal::CalcTouchPoly(float viewHeight, float viewPixels) {
    constexpr float centimetres = 0.5f, fallback = 24;
    const float density = PixelsPerCentimetre();
    TouchPolygon& polygon = The().touchPoly;
    // The density part is cut to whole pixels before scaling, so the radius itself can have a
    // fraction. At 400 dpi, half a centimetre is 78 pixels, or 39 units if a unit covers two
    // pixels.
    polygon.radius = (density > 0 ? std::trunc(density * centimetres) : fallback) * viewHeight / viewPixels;
    for (int i = 0; i < TouchPolySideCount; ++i) {
        // The corners go counterclockwise from (radius, 0) in steps of 30 degrees. Cutting towards
        // zero keeps them within the circle: with radius 39, the second is (33, 19).
        const double angle = 2 * std::numbers::pi * i / TouchPolySideCount;
        polygon.points[i] = {static_cast<float>(std::trunc(std::cos(angle) * polygon.radius)),
                             static_cast<float>(std::trunc(std::sin(angle) * polygon.radius))};
    }
    // The polygon is reused, so the sum must start again from 0 at each call.
    polygon.area = 0;
    for (int i = 0; i < TouchPolySideCount; ++i) {
        const Vector2 a = polygon.points[i], b = polygon.points[(i + 1) % TouchPolySideCount];
        // Sums the signed triangles between (0, 0) and each side; the counterclockwise order makes
        // the area positive. The side from (39, 0) to (33, 19) adds 370.5. The remainder in the
        // index of b joins the last corner to the first.
        polygon.area += (double{a.x} * b.y - double{b.x} * a.y) / 2;
    }
}

bool AppGlobal::InputEnabled() { return The().isInputEnabled; }
void AppGlobal::SetInputEnabled(bool enabled) { The().isInputEnabled = enabled; }
bool AppGlobal::UserControlsEnabled() { return ThePointers().IsEnabled() && InputEnabled(); }
void AppGlobal::SetUserControlsEnabled(bool enabled) {
    ThePointers().SetEnabled(enabled);
    SetInputEnabled(enabled);
}
// Changes nothing by itself, and each call needs its UserControlsPopState().
void AppGlobal::UserControlsPushState() { The().controls.push_back({ThePointers().IsEnabled(), InputEnabled()}); }
void AppGlobal::UserControlsPopState() {
    // A pop without a push leaves both flags alone.
    if (The().controls.empty()) return LogError("UserControlsPopState: empty stack!");
    // A copy, since pop_back() destroys the entry. Restoring the saved flags rather than enabling
    // everything lets ControlsOff objects nest: when the inner one ends, input stays disabled for
    // the outer one.
    const UserControlsState state = The().controls.back();
    The().controls.pop_back();
    ThePointers().SetEnabled(state.uiEnabled);
    SetInputEnabled(state.inputEnabled);
}

// Suspends the audio directly, without raising OnAudioPaused().
void AppGlobal::PauseAllAudio(bool pause) { audio::Suspend(pause); }
Event<bool>& AppGlobal::OnAudioPaused() { return The().onAudioPaused; }

static void DescribeGraphProfile() {
    Enumeration<GraphResourcesFormat> format("DeduzUrazod.GraphResourcesFormat");
    // Counts through the numbers from -1 to Rgbx, so a format added after Rgbx would not be
    // registered unless this end is moved.
    for (int i = -1; i <= static_cast<int>(GraphResourcesFormat::Rgbx); ++i)
        format.value(NameOf(GraphResourcesFormat(i)).data(), GraphResourcesFormat(i));
    Class<GraphProfile> profile("DeduzUrazod.GraphProfile");
    profile.property("Name", &GraphProfile::name);
    profile.property("Resolution", &GraphProfile::resolution);
    profile.property("Format", &GraphProfile::format);
    profile.property("Ppu", &GraphProfile::ppu);
}

static void DescribeConstants() {
    // An empty local type, which only gives Class<> something to register the constants under.
    struct Constants {};
    Class<Constants> c("DeduzUrazod.AppGlobal.Constants");
    c.staticProperty("DefaultSceneSize", +[] { return Vector2(1024, 768); });
    c.staticProperty("MaxSceneScaleDefault", +[] { return 2.5f; });
    c.staticProperty("BtnAutoClickPeriod", +[] { return 0.1f; });
    c.staticProperty("BtnAutoClickActivateTime", +[] { return 0.25f; });
    c.staticProperty("HoTag", +[]() -> std::string_view { return "hiddenObj"; });
    c.staticProperty("SceneMainLayer", +[]() -> std::string_view { return "SceneMain"; });
    c.staticProperty("SceneTopLayer", +[]() -> std::string_view { return "SceneTop"; });
    c.staticProperty("UI", +[]() -> std::string_view { return "UI"; });
    c.staticProperty("OverUI", +[]() -> std::string_view { return "OverUI"; });
    c.staticProperty("CloseupCameraName", +[]() -> std::string_view { return "_closeupCamera"; });
    c.staticProperty("SceneUICameraName", +[]() -> std::string_view { return "_sceneUICamera"; });
    c.staticProperty("TopCameraName", +[]() -> std::string_view { return "_topCamera"; });
    c.staticProperty("MultihintObjCount", +[] { return 3; });
    // 10 << 20 is 10,485,760.
    c.staticProperty("UpdateLargeSizeMessageLimit", +[] { return 10 << 20; });
}

void AppGlobal::Describe() {
    DescribeGraphProfile();
    DescribeConstants();
    // Inside AppGlobal, Platform alone names the constant, so the enum needs its namespace here.
    // In front of :: only types and namespaces are looked up, so Platform::Windows below still
    // finds the enum.
    Enumeration<DeduzUrazod::Platform> platform("DeduzUrazod.Platform");
    platform.value("Windows", Platform::Windows);
    platform.value("OsX", Platform::OsX);
    platform.value("IOS", Platform::IOS);
    platform.value("Google", Platform::Google);
    platform.value("Amazon", Platform::Amazon);
    Class<AppGlobal> c("DeduzUrazod.AppGlobal");
    c.staticProperty("Platform", +[] { return AppGlobal::Platform; });
    c.staticProperty("IsAppQuitting", &AppGlobal::IsAppQuitting);
    c.staticProperty("IsSandbox", &AppGlobal::IsSandbox);
    c.staticProperty("ScreenAspectRatio", &AppGlobal::ScreenAspectRatio);
    c.staticProperty("IsPhone", &AppGlobal::IsPhone);
    c.staticProperty("IsExtraWide", &AppGlobal::IsExtraWide);
    c.staticProperty("GraphResProfile", &AppGlobal::GraphResProfile);
    c.staticProperty("SafeArea", &AppGlobal::SafeArea);
    c.staticProperty("isDevBuild", +[] { return TheEnvironment().device.development; });
    c.staticProperty("TouchPolySideCount", +[] { return AppGlobal::TouchPolySideCount; });
    c.staticProperty("TouchPolyRadius", +[] { return TouchPoly().radius; });
    c.staticProperty("TouchPolyArea", +[] { return TouchPoly().area; });
    // Each read copies the corners into a new vector, so changing the result doesn't change the
    // polygon.
    c.staticProperty("touchPoly", +[] { return std::vector(TouchPoly().points.begin(), TouchPoly().points.end()); });
    c.staticProperty("DragThresholdPix", +[] { return dragThresholdPix; });
    c.staticProperty("DragThresholdMm", +[] { return dragThresholdMm; });
    c.staticProperty("TouchDragDistance", &AppGlobal::TouchDragDistance);
    c.staticProperty("MouseDragDistance", +[] { return AppGlobal::MouseDragDistance; });
    c.staticProperty("DoubleClickTimeout", +[] { return AppGlobal::DoubleClickTimeout; });
    c.staticMethod("GetFingerShift", &AppGlobal::GetFingerShift);
    c.staticProperty("UserControlsEnabled", &AppGlobal::UserControlsEnabled, &AppGlobal::SetUserControlsEnabled);
    c.staticMethod("UserControlsPushState", &AppGlobal::UserControlsPushState);
    c.staticMethod("UserControlsPopState", &AppGlobal::UserControlsPopState);
    // Unlike AppGlobal::PauseAllAudio(), this only raises the event and leaves the pausing to its
    // listeners.
    c.staticMethod("PauseAllAudio", +[](bool pause) { OnAudioPaused().Raise(pause); });
}

}  // namespace DeduzUrazod
