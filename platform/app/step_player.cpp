/*
 * Plays the steps of a list against a running App. Play looks up the step's name in Methods, and
 * the method found takes its arguments from Words one after the other. A step that fails throws,
 * and PlaySteps prints the message and ends the session. Input is only handed over by the methods
 * for touches and keys; the game gets its turn when they call RunFrames. finger_ holds the place
 * of the first finger, so that moves and releases continue where the press began.
 */
#include "platform/app/step_player.h"

#include <fmt/format.h>

#include "platform/app/find.h"
#include "platform/base/frame.h"
#include "platform/base/heap.h"
#include "platform/input/input.h"
#include "platform/kits/phone.h"
#include "platform/outside/environment.h"
#include "platform/ui/camera.h"
#include "platform/ui/canvas.h"
#include "platform/ui/text.h"

namespace pond::app {
namespace {

constexpr const char* scriptFailed = "the script returned false or nil, or there is no script state to run it in";

void Save(const std::filesystem::path& file, const gfx::Pixels& picture) {
    if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
    if (!gfx::SavePng(file, picture)) throw std::runtime_error(fmt::format("can't write {}", file.string()));
}

// Expects at least one picture, and all of the same size, since the first one sets the width and
// height for the rest. Three pictures of 100 pixels make 3 * 108 - 8 = 316 pixels, starting at 0,
// 108 and 216.
gfx::Pixels SideBySide(const std::vector<gfx::Pixels>& pictures) {
    constexpr int gap = 8;
    const int width = pictures[0].width, height = pictures[0].height, count = static_cast<int>(pictures.size());
    gfx::Pixels all(count * (width + gap) - gap, height);
    for (int i = 0; i < count; ++i) {
        for (int y = 0; y < height; ++y)
            std::copy_n(&pictures[size_t(i)].data[size_t(y) * width], width, &all.At(i * (width + gap), y));
    }
    return all;
}

// The smallest part of a picture that contains both objects, in pixels from the upper left corner.
struct Part {
    int left, top, width, height;
};
Part PartBetween(const std::string& one, const std::string& other, const gfx::Pixels& picture) {
    // Begins with low at the far corner of the picture, so that the first corner of an object
    // already replaces it. Corners beyond the edges are clipped: low here, high after the loop.
    Vector2 low(picture.width, picture.height), high;
    for (const std::string& name : {one, other}) {
        const Object* object = FindVisible(name);
        if (!object) throw std::runtime_error(fmt::format("no object \"{}\" is visible", name));
        const Matrix2D view = ToScreen(*object).value_or(Matrix2D());
        for (const Vector2 corner : object->WorldCorners()) {
            const Vector2 pixel = TheScreen().ToPixels(view.Apply(corner));
            low = {std::max(std::min(low.x, pixel.x), 0.0f), std::max(std::min(low.y, pixel.y), 0.0f)};
            high = {std::max(high.x, pixel.x), std::max(high.y, pixel.y)};
        }
    }
    const int left = static_cast<int>(low.x), bottom = static_cast<int>(low.y);
    const int right = std::min(static_cast<int>(high.x), picture.width);
    const int top = std::min(static_cast<int>(high.y), picture.height);
    // Screen pixels count from the bottom, rows of a picture from the top. In a picture 600 high,
    // objects between y 100 and 300 give top 300 and height 200.
    return {left, picture.height - top, right - left, top - bottom};
}

gfx::Pixels Cut(const gfx::Pixels& picture, const Part& part) {
    gfx::Pixels cut(part.width, part.height);
    for (int y = 0; y < part.height; ++y)
        std::copy_n(&picture.data[size_t(part.top + y) * picture.width + part.left], part.width, &cut.At(0, y));
    return cut;
}

// Restores the network and the screen's size after random play, even if an exception ends it.
struct DeviceStateGuard {
    const std::string network = TheEnvironment().device.network;
    const Vector2 screen = TheScreen().Pixels();

    // Also called during the play, to end a simulated change of the device early.
    void Restore() const {
        TheEnvironment().SetNetwork(network);
        TheScreen().SetPixels(screen);
    }
    ~DeviceStateGuard() { Restore(); }
};

}  // namespace

// The methods share one signature, so a new step needs a method and an entry here. The table is
// built at the first call.
const std::map<std::string_view, StepPlayer::Method>& StepPlayer::Methods() {
    static const std::map<std::string_view, Method> methods{
        {"wait", &StepPlayer::Wait},
        {"skip", &StepPlayer::Skip},
        {"until", &StepPlayer::Until},
        {"tap", &StepPlayer::Tap},
        {"drag", &StepPlayer::Drag},
        {"press", &StepPlayer::Press},
        {"move", &StepPlayer::Move},
        {"release", &StepPlayer::Release},
        {"random", &StepPlayer::PlayAtRandom},
        {"key", &StepPlayer::PressKey},
        {"type", &StepPlayer::Type},
        {"expect", &StepPlayer::Expect},
        {"absent", &StepPlayer::ExpectAbsent},
        {"text", &StepPlayer::ExpectText},
        {"lua", &StepPlayer::RunScript},
        {"scene", &StepPlayer::RunSceneScript},
        {"repeat", &StepPlayer::Repeat},
        {"pause", &StepPlayer::Pause},
        {"resume", &StepPlayer::Resume},
        {"focus", &StepPlayer::Focus},
        {"unfocus", &StepPlayer::LoseFocus},
        {"link", &StepPlayer::FollowLink},
        {"restart", &StepPlayer::Restart},
        {"shot", &StepPlayer::TakeScreenshot},
        {"film", &StepPlayer::Film},
        {"network", &StepPlayer::ChangeNetwork},
        {"memory", &StepPlayer::SimulateLowMemory},
        {"screen", &StepPlayer::ChangeScreen},
    };
    return methods;
}

void StepPlayer::Play(const Step& step) {
    const auto method = Methods().find(step.name);
    if (method == Methods().end()) throw std::runtime_error("unknown step: see docs/playing.md");
    Words words(step.rest);
    (this->*method->second)(words);
    words.End();
}

// --- Time

void StepPlayer::RunFrames(int count) {
    // While the game is paused, a step that needs frames fails here instead of playing on.
    if (isPaused_) throw std::runtime_error("the game is paused: a \"resume\" step must come first");
    for (int i = 0; i < count; ++i) {
        // Asked before each frame, so a game that quits in the last one fails only the next step
        // that needs frames.
        if (app_.IsQuitting()) throw std::runtime_error("the game has quit");
        app_.PlayFrame();
        app_.AwaitNextFrame();
    }
}

// Runs at least one frame, even for 0 seconds, and stops after the first one whose game time has
// reached the end.
void StepPlayer::WaitSeconds(double seconds) {
    const double end = ThisFrame().game + seconds;
    do RunFrames(1);
    while (ThisFrame().game < end);
}

void StepPlayer::Skip(Words& words) { TheEnvironment().Advance(TimeSpan::Seconds(words.NextNumber())); }

void StepPlayer::Until(Words& words) {
    const std::string name = words.Next();
    constexpr double timeout = 30;
    // An object counts only when no cover is painted over the screen. The check comes before the
    // first frame, so something that is already visible costs no time. The limit is in game time.
    for (const double end = ThisFrame().game + timeout; TheScreen().Cover() || !FindMiddle(name); RunFrames(1)) {
        if (ThisFrame().game >= end) throw std::runtime_error("not visible after 30 seconds");
    }
}

// --- Fingers and keys

static Vector2 VisiblePixelOf(const std::string& name) {
    if (const auto pixel = FindMiddle(name)) return *pixel;
    throw std::runtime_error(fmt::format("no object or dialog button \"{}\" is visible", name));
}

// No finger reaches beyond the screen, where windows no longer cover what is below them.
Vector2 StepPlayer::PixelOf(const std::string& name) {
    const Vector2 pixel = VisiblePixelOf(name);
    if (!IsOnScreen(pixel)) throw std::runtime_error("its centre is off the screen");
    return pixel;
}

// For touches that are meant for the object itself, not for whatever is in front of it.
Vector2 StepPlayer::Target(const std::string& name) {
    // This has to come first: it leads to FindMiddle, which updates the layout, while FindObstacle
    // takes the layout as it is.
    const Vector2 pixel = PixelOf(name);
    if (const std::string obstacle = FindObstacle(name); !obstacle.empty()) throw std::runtime_error(obstacle);
    return pixel;
}

// Leaves the finger down, for a MoveTo or ReleaseFinger that follows. The frames let the game
// notice the touch before anything else happens.
void StepPlayer::PressAt(Vector2 pixel) {
    finger_ = pixel;
    TheInput().PressMouse(pixel);
    RunFrames(isHurried_ ? 1 : 3);
}

// Moves as fast as people do, and crosses everything on the way.
void StepPlayer::MoveTo(Vector2 pixel) {
    const int frames = isHurried_ ? 2 : 12;
    // The start is kept because finger_ changes in each round. From x 0 to 120 in 12 frames, the
    // finger is at 10, 20 and so on up to 120.
    const Vector2 from = finger_;
    for (int i = 1; i <= frames; ++i) {
        finger_ = from + (pixel - from) * (static_cast<float>(i) / static_cast<float>(frames));
        TheInput().MoveMouse(finger_);
        RunFrames(1);
    }
}

void StepPlayer::ReleaseFinger() {
    TheInput().ReleaseMouse(finger_);
    RunFrames(isHurried_ ? 1 : 2);
}

void StepPlayer::TapAt(Vector2 pixel) {
    PressAt(pixel);
    ReleaseFinger();
}

void StepPlayer::Drag(Words& words) {
    // Only the start must be free of obstacles. The end may be covered, but must be on the screen.
    const Vector2 from = Target(words.Next()), to = PixelOf(words.Next());
    PressAt(from);
    MoveTo(to);
    ReleaseFinger();
}

// Simulates a switch to another app that lasts for `time`.
void StepPlayer::LeaveGame(TimeSpan time) {
    // No frame is played in between, so for the game the time passes at once. The return mirrors
    // the departure: focus is lost first and regained last.
    app_.SetFocus(false);
    app_.SetPaused(true);
    TheEnvironment().Advance(time);
    app_.SetPaused(false);
    app_.SetFocus(true);
}

// Touches `position` while the first finger moves on.
void StepPlayer::UseSecondFinger(Vector2 position, Vector2 target) {
    constexpr int second = 2;
    // The second finger is down during all frames of the movement and is lifted where it was put.
    TheInput().Press(second, position);
    MoveTo(target);
    TheInput().Release(second, position);
}

// Most touches go to something that responds, and about half of the drags lead from one picture to one of the same
// kind. Now and then there is a special case: a double tap, a long press, a second finger, or a change of the device.
void StepPlayer::PlayAtRandom(Words& words) {
    Random random(static_cast<uint64_t>(words.NextNumber()));
    const double end = ThisFrame().game + words.NextNumber();
    isHurried_ = !words.IsEmpty() && words.Next() == "hurried";
    const DeviceStateGuard phone;
    // The release stands in the loop header so that a round ends with the finger lifted, whichever
    // case ran.
    for (; ThisFrame().game < end; ReleaseFinger()) {
        VisiblePictures pictures;
        const auto anywhere = [&] {
            const Vector2 size = TheScreen().Pixels();
            // About one touch in five goes to a random pixel, as do those for which ChooseTwo
            // finds nothing that responds.
            const auto chosen = random.Range(0, 5) == 0 ? std::nullopt : pictures.ChooseTwo(random);
            return chosen ? chosen->first : Vector2(random.Range(0.0f, size.x), random.Range(0.0f, size.y));
        };
        auto alike = random.Range(0, 3) == 0 ? pictures.ChooseTwo(random) : std::nullopt;
        // ChooseTwo may return the same place twice, which makes no real drag. Up to 20 more tries
        // look for two different ones; after that, equal places are accepted.
        for (int i = 0; i < 20 && alike && alike->first == alike->second; ++i) alike = pictures.ChooseTwo(random);
        const Vector2 from = alike ? alike->first : anywhere();
        const Vector2 to = alike ? alike->second : anywhere();
        PressAt(from);
        // Two alike pictures always give a drag, other touches do so in about one round of three.
        if (alike || random.Range(0, 3) == 0) MoveTo(to);

        const int special = random.Range(0, 100);
        // About five rounds in a hundred restore the device. Of these, 1 and 2 go on to change it
        // again, and 4 does nothing more.
        if (special < 5) phone.Restore();  // a change of the device lasts until the next one
        switch (special) {
            case 0:
                LeaveGame(random.Range(0, 8) == 0 ? TimeSpan::Hours(9) : TimeSpan::Seconds(random.Range(1, 60)));
                break;
            case 1: TheEnvironment().SetNetwork("none"); break;
            // Turns the screen: 1080 by 1920 becomes 1920 by 1080.
            case 2: TheScreen().SetPixels({phone.screen.y, phone.screen.x}); break;
            case 3: TheEnvironment().Advance(TimeSpan::Seconds(0.5)); break;  // a long frame
            case 5:
            case 6:
            case 7:
            case 8:  // a double tap
                ReleaseFinger();
                PressAt(finger_);
                break;
            case 9: WaitSeconds(1); break;  // a long press
            case 10:
            case 11: MoveTo(finger_ + Vector2(random.Range(-9.0f, 9.0f), random.Range(-9.0f, 9.0f))); break;
            case 12: MoveTo({-9, finger_.y}); break;  // off the screen
            case 13: UseSecondFinger(anywhere(), anywhere()); break;
            default: break;
        }
    }
    isHurried_ = false;
}

void StepPlayer::PressKey(Words& words) {
    static const std::map<std::string, Key, std::less<>> keys{{"back", Key::Escape}, {"console", Key::BackQuote},
                                                              {"enter", Key::Enter}, {"tab", Key::Tab},
                                                              {"up", Key::Up},       {"down", Key::Down}};
    const auto key = keys.find(words.Next());
    if (key == keys.end()) throw std::runtime_error("unknown key: see docs/playing.md");
    // Press and release get a frame each, so that the game sees them apart.
    TheInput().PressKey(key->second);
    RunFrames(1);
    TheInput().ReleaseKey(key->second);
    RunFrames(1);
}

void StepPlayer::Type(Words& words) {
    TheInput().Type(words.Rest());
    RunFrames(1);
}

// --- Checks

void StepPlayer::Expect(Words& words) { VisiblePixelOf(words.Next()); }

// Looks once, without waiting, and also fails if a system dialog has a button with that text.
void StepPlayer::ExpectAbsent(Words& words) {
    if (FindMiddle(words.Next())) throw std::runtime_error("the object is visible");
}

void StepPlayer::ExpectText(Words& words) {
    // FindVisible searches only objects, so buttons in system dialogs don't count here.
    const Object* object = FindVisible(words.Next());
    const Text* text = object ? object->GetInChildren<Text>(Search::ActiveOnly) : nullptr;
    if (!text) throw std::runtime_error("no such object with a text is visible");
    if (text->GetText() != words.Rest()) throw std::runtime_error(fmt::format("the text is \"{}\"", text->GetText()));
}

void StepPlayer::RunScript(Words& words) {
    if (!app_.GetGame().RunScript(words.Rest())) throw std::runtime_error(scriptFailed);
}

void StepPlayer::RunSceneScript(Words& words) {
    if (!app_.GetGame().RunSceneScript(words.Rest())) throw std::runtime_error(scriptFailed);
}

void StepPlayer::ChangeScreen(Words& words) {
    const float width = static_cast<float>(words.NextNumber());
    TheScreen().SetPixels({width, static_cast<float>(words.NextNumber())});
    RunFrames(2);
}

void StepPlayer::FollowLink(Words& words) { phone::OnLink().Raise(words.Next()); }
void StepPlayer::SimulateLowMemory(Words&) { phone::OnLowMemory().Raise(); }

// Calls `once` several times. Throws if more memory is in use afterwards than after the first tenth of the calls, apart
// from what allocators keep.
static void CheckMemoryGrowth(int times, const std::function<void()>& once) {
    heap::KeepLargeBlocks();
    size_t before = 0;
    for (int i = 0; i < times; ++i) {
        once();
        // The first calls may fill caches that stay, so the reference is taken a little later:
        // with 50 calls, after the sixth, where i is 5. The other 44 may then add 1024 KB
        // together, so 24 KB left behind by each would fail. A single call is compared only with
        // itself.
        if (i == times / 10) before = heap::BytesInUse();
    }
    constexpr size_t tolerated = 1 << 20;  // buffers come and go, but whatever each call leaves behind adds up to more
    if (const size_t after = heap::BytesInUse(); after > before + tolerated)
        throw std::runtime_error(
            fmt::format("memory use has grown by {} KB since the first tenth", (after - before) >> 10));
}

void StepPlayer::Restart(Words& words) {
    // Each call includes a second of play and a picture, so the memory measured is that of a game
    // under way, not of one that has just restarted.
    CheckMemoryGrowth(words.IsEmpty() ? 1 : static_cast<int>(words.NextNumber()), [&] {
        app_.Restart();
        RunFrames(1);
        WaitSeconds(1);
        app_.Picture();  // loads the pictures that are shown
    });
}

void StepPlayer::Repeat(Words& words) {
    const int times = static_cast<int>(words.NextNumber());
    const double seconds = words.NextNumber();
    const std::string code = words.Rest();
    CheckMemoryGrowth(times, [&] {
        if (!app_.GetGame().RunScript(code)) throw std::runtime_error(scriptFailed);
        WaitSeconds(seconds);
        // The picture isn't used. As in Restart, taking it loads what is shown, so that this
        // memory is counted too.
        app_.Picture();
    });
}

// --- Pictures

void StepPlayer::TakeScreenshot(Words& words) { Save(words.Next(), app_.Picture()); }

void StepPlayer::Film(Words& words) {
    const std::string file = words.Next();
    const double begin = ThisFrame().game, seconds = words.NextNumber();
    const int count = static_cast<int>(words.NextNumber());
    if (count < 1) throw std::runtime_error("COUNT must be at least 1");
    // The part is chosen once, at the beginning, so the cut doesn't follow objects that move
    // later.
    std::optional<Part> part;
    if (!words.IsEmpty()) {
        // Read in a statement of its own, since the order in which a call evaluates its arguments
        // isn't fixed.
        const std::string one = words.Next();
        part = PartBetween(one, words.Next(), app_.Picture());
    }
    // Limits the pictures together, without the gaps. Five of 1280 pixels would take 6400, so each
    // is halved once to 640, which gives exactly 3200.
    constexpr int maxWidth = 3200;
    std::vector<gfx::Pixels> moments;
    // The moments are spread evenly, from the beginning to the end: 5 over 2 seconds are due at 0,
    // 0.5, 1, 1.5 and 2. A single one is taken at once, and the maximum keeps its divisor from
    // being 0.
    for (int i = 0; i < count; ++i) {
        while (ThisFrame().game < begin + seconds * i / std::max(count - 1, 1)) RunFrames(1);
        gfx::Pixels picture = app_.Picture();
        if (part) picture = Cut(picture, *part);
        while (picture.width * count > maxWidth) picture = gfx::Halved(picture);
        moments.push_back(std::move(picture));
    }
    Save(file, SideBySide(moments));
}

}  // namespace pond::app
