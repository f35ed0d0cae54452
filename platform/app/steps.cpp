#include "platform/app/steps.h"

#include <unistd.h>

#include "platform/app/app.h"
#include "platform/app/find.h"
#include "platform/base/frame.h"
#include "platform/base/outside.h"
#include "platform/files/files.h"
#include "platform/input/input.h"
#include "platform/ui/canvas.h"
#include "platform/ui/text.h"

namespace app {
namespace {

std::string_view Trimmed(std::string_view text) {
    const size_t begin = text.find_first_not_of(" \t\r");
    return begin == text.npos ? "" : text.substr(begin, text.find_last_not_of(" \t\r") - begin + 1);
}

// A word, or several in quotes.
std::string TakeWord(std::string& rest) {
    const bool isQuoted = rest.starts_with('"');
    const size_t end = std::min(rest.find(isQuoted ? '"' : ' ', isQuoted ? 1 : 0), rest.size());
    std::string word = rest.substr(isQuoted ? 1 : 0, end - (isQuoted ? 1 : 0));
    rest = Trimmed(std::string_view(rest).substr(std::min(end + 1, rest.size())));
    if (word.empty()) throw std::runtime_error("something is missing at its end");
    return word;
}

double TakeNumber(std::string& rest) {
    const std::string word = TakeWord(rest);
    double number = 0;
    const auto [end, problem] = std::from_chars(word.data(), word.data() + word.size(), number);
    if (problem != std::errc() || end != word.data() + word.size())
        throw std::runtime_error(fmt::format("\"{}\" is no number", word));
    return number;
}

gfx::Pixels SideBySide(const std::vector<gfx::Pixels>& pictures) {
    gfx::Pixels all(0, pictures[0].height);
    for (const gfx::Pixels& picture : pictures) all.width += picture.width;
    all.data.resize(static_cast<size_t>(all.width) * all.height);
    for (int y = 0; y < all.height; ++y) {
        auto to = all.data.begin() + static_cast<ptrdiff_t>(y) * all.width;
        for (const gfx::Pixels& picture : pictures)
            to = std::copy_n(picture.data.begin() + static_cast<ptrdiff_t>(y) * picture.width, picture.width, to);
    }
    return all;
}

// Plays one step after the other. What can't be done throws std::runtime_error.
class Player {
  public:
    explicit Player(App& app) : app_(app) {}
    void Play(const Step& step);

  private:
    using Method = void (Player::*)(std::string&);
    static const std::map<std::string_view, Method>& Methods();

    // --- Time
    void Wait(std::string& rest) { WaitSeconds(TakeNumber(rest)); }
    void Skip(std::string& rest) { TheOutside().Advance(TimeSpan::Seconds(TakeNumber(rest))); }
    void Until(std::string& rest);

    // --- Fingers and keys
    void Tap(std::string& rest) { TapAt(Place(TakeWord(rest))); }
    void Drag(std::string& rest);
    void Press(std::string& rest) { PressAt(Place(TakeWord(rest))); }
    void Move(std::string& rest) { MoveTo(Place(TakeWord(rest))); }
    void Release(std::string&) { LetGo(); }
    void PlayAtRandom(std::string& rest);
    void TapKey(std::string& rest);
    void Type(std::string& rest);

    // --- What must be true
    void Expect(std::string& rest);
    void ExpectAbsent(std::string& rest);
    void ExpectText(std::string& rest);
    void RunScript(std::string& rest);

    // --- The phone
    void Pause(std::string&) { app_.SetPaused(isPaused_ = true); }
    void Resume(std::string&) { app_.SetPaused(isPaused_ = false); }
    void Focus(std::string&) { app_.SetFocus(true); }
    void LoseFocus(std::string&) { app_.SetFocus(false); }
    void FollowLink(std::string& rest) { app_.OnLink.Raise(TakeWord(rest)); }
    void Restart(std::string&);
    void Quit(std::string&) { app_.Quit(); }
    [[noreturn]] void Kill(std::string&) { _exit(0); }

    // --- Pictures
    void Shoot(std::string& rest);
    void Film(std::string& rest);
    static void Save(const std::string& file, const gfx::Pixels& picture);

    void Frames(int count);
    void WaitSeconds(double seconds);
    static Vector2 Place(std::string_view name);
    void TapAt(Vector2 place);
    void PressAt(Vector2 place);
    void MoveTo(Vector2 place);
    void LetGo();

    App& app_;
    Vector2 finger_;
    bool isPaused_ = false;
};

const std::map<std::string_view, Player::Method>& Player::Methods() {
    static const std::map<std::string_view, Method> methods{
        {"wait", &Player::Wait},           {"skip", &Player::Skip},
        {"until", &Player::Until},         {"tap", &Player::Tap},
        {"drag", &Player::Drag},           {"press", &Player::Press},
        {"move", &Player::Move},           {"release", &Player::Release},
        {"random", &Player::PlayAtRandom}, {"key", &Player::TapKey},
        {"type", &Player::Type},           {"expect", &Player::Expect},
        {"absent", &Player::ExpectAbsent}, {"text", &Player::ExpectText},
        {"lua", &Player::RunScript},       {"pause", &Player::Pause},
        {"resume", &Player::Resume},       {"focus", &Player::Focus},
        {"unfocus", &Player::LoseFocus},   {"link", &Player::FollowLink},
        {"shot", &Player::Shoot},          {"film", &Player::Film},
        {"restart", &Player::Restart},     {"quit", &Player::Quit},
        {"kill", &Player::Kill},
    };
    return methods;
}

void Player::Play(const Step& step) {
    const auto method = Methods().find(step.name);
    if (method == Methods().end()) throw std::runtime_error("there is no such step");
    std::string rest = step.rest;
    (this->*method->second)(rest);
}

void Player::Frames(int count) {
    if (isPaused_) throw std::runtime_error("the game is paused: no frame runs before it is resumed");
    for (int i = 0; i < count; ++i) {
        if (app_.IsQuitting()) throw std::runtime_error("the game has ended itself");
        app_.PlayFrame();
    }
}

void Player::WaitSeconds(double seconds) {
    const double end = ThisFrame().game + seconds;
    do Frames(1);
    while (ThisFrame().game < end);
}

void Player::Until(std::string& rest) {
    const std::string name = TakeWord(rest);
    for (const double end = ThisFrame().game + 30; !FindPlace(name); Frames(1)) {
        if (ThisFrame().game >= end) throw std::runtime_error("it wasn't to be seen within 30 seconds");
    }
}

Vector2 Player::Place(std::string_view name) {
    if (const auto place = FindPlace(name)) return *place;
    throw std::runtime_error(fmt::format("there is no \"{}\" to be seen", name));
}

void Player::PressAt(Vector2 place) {
    finger_ = place;
    TheInput().PressMouse(place);
    Frames(3);
}

// As quickly as people do, and over everything on the way.
void Player::MoveTo(Vector2 place) {
    constexpr int frames = 12;
    const Vector2 from = finger_;
    for (int i = 1; i <= frames; ++i) {
        finger_ = from + (place - from) * (static_cast<float>(i) / frames);
        TheInput().MoveMouse(finger_);
        Frames(1);
    }
}

void Player::LetGo() {
    TheInput().ReleaseMouse(finger_);
    Frames(2);
}

void Player::TapAt(Vector2 place) {
    PressAt(place);
    LetGo();
}

void Player::Drag(std::string& rest) {
    const Vector2 from = Place(TakeWord(rest)), to = Place(TakeWord(rest));
    PressAt(from);
    MoveTo(to);
    LetGo();
}

void Player::PlayAtRandom(std::string& rest) {
    Random random;
    random.Seed(static_cast<uint64_t>(TakeNumber(rest)));
    const auto anywhere = [&random] {
        const Vector2 size = TheScreen().Pixels();
        return Vector2(random.Value() * size.x, random.Value() * size.y);
    };
    for (const double end = ThisFrame().game + TakeNumber(rest); ThisFrame().game < end;) {
        PressAt(anywhere());
        if (random.Value() < 0.5f) MoveTo(anywhere());
        LetGo();
    }
}

void Player::TapKey(std::string& rest) {
    if (const std::string key = TakeWord(rest); key != "back")
        throw std::runtime_error(fmt::format("there is no key \"{}\"", key));
    TheInput().PressKey(Key::Escape);
    Frames(1);
    TheInput().ReleaseKey(Key::Escape);
    Frames(1);
}

void Player::Type(std::string& rest) {
    TheInput().Type(rest);
    Frames(2);
}

void Player::Expect(std::string& rest) { Place(TakeWord(rest)); }

void Player::ExpectAbsent(std::string& rest) {
    if (FindPlace(TakeWord(rest))) throw std::runtime_error("it is to be seen");
}

void Player::ExpectText(std::string& rest) {
    const std::string name = TakeWord(rest);
    const Object* object = FindVisible(name);
    const Text* text = object ? object->GetInChildren<Text>(Search::ActiveOnly) : nullptr;
    if (!text) throw std::runtime_error(fmt::format("there is no text \"{}\" to be seen", name));
    if (text->GetText() != rest) throw std::runtime_error(fmt::format("it says \"{}\"", text->GetText()));
}

void Player::RunScript(std::string& rest) {
    if (!app_.GetGame().RunScript(rest)) throw std::runtime_error("it isn't true");
}

void Player::Restart(std::string&) {
    app_.Restart();
    Frames(2);
}

void Player::Save(const std::string& file, const gfx::Pixels& picture) {
    if (const auto folder = std::filesystem::path(file).parent_path(); !folder.empty())
        std::filesystem::create_directories(folder);
    if (!gfx::SavePng(file, picture)) throw std::runtime_error("the picture can't be written");
}

void Player::Shoot(std::string& rest) { Save(TakeWord(rest), app_.Picture()); }

void Player::Film(std::string& rest) {
    const std::string file = TakeWord(rest);
    const double seconds = TakeNumber(rest), begin = ThisFrame().game;
    const int count = static_cast<int>(TakeNumber(rest));
    if (count < 1) throw std::runtime_error("it needs at least one moment");
    constexpr int widest = 3200;
    std::vector<gfx::Pixels> moments;
    for (int i = 0; i < count; ++i) {
        while (ThisFrame().game < begin + seconds * i / std::max(count - 1, 1)) Frames(1);
        gfx::Pixels picture = app_.Picture();
        while (picture.width * count > widest) picture = gfx::Halved(picture);
        moments.push_back(std::move(picture));
    }
    Save(file, SideBySide(moments));
}

}  // namespace

Steps::Steps(std::filesystem::path file) : file_(std::move(file)) {
    if (file_.empty()) return;
    const auto text = files::Read(file_);
    if (!text) throw std::runtime_error(text.error().text);
    std::istringstream lines(*text);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        const std::string_view step = Trimmed(line);
        if (step.empty() || step.starts_with('#')) continue;
        const size_t end = std::min(step.find(' '), step.size());
        steps_.push_back({number, std::string(step.substr(0, end)), std::string(Trimmed(step.substr(end)))});
    }
}

bool Steps::WantPictures() const {
    return std::ranges::any_of(steps_, [](const Step& step) { return step.name == "shot" || step.name == "film"; });
}

bool Steps::Play(App& app) const {
    Player player(app);
    for (const Step& step : steps_) {
        try {
            player.Play(step);
        } catch (const std::exception& error) {
            fmt::print(stderr, "{}:{}: {} {}: {}\n", file_.string(), step.line, step.name, step.rest, error.what());
            return false;
        }
    }
    return true;
}

}  // namespace app
