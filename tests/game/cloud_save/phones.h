// Devices of one player that save their gardens in a simulated backend. Time only passes in Phone::Wait().
#pragma once
#include <filesystem>
#include <optional>

#include "engine/core/container.h"
#include "game/cloud_save/cloud_helper.h"
#include "game/economy/player_game.h"
#include "game/startup/registration.h"
#include "game/startup/startup.h"
#include "platform/app/find.h"
#include "platform/files/files.h"
#include "platform/kits/peer/peer.h"
#include "platform/outside/environment.h"
#include "tests/temporary_folder.h"

// A backend that has no accounts yet. The players' folders lie beside its own.
struct Backend {
    const TemporaryFolder folder;
    Backend() {
        pond::TheEnvironment().answers["peer.Folder"] = pond::Json((folder.path / "peer").string()).ToText();
        pond::peer::Open();
    }
};

// One run of the program on a device. Constructing another Phone with the same folder is a later
// start of that device with what it had stored. The static methods ask the global Container, so
// they concern the game that is running now, not a particular Phone.
class Phone {
  public:
    explicit Phone(const std::filesystem::path& folder, double daysPassed) {
        DescribeProgram();
        // The clock is stepped and moved on before the app is created, so the game already starts
        // on the later day.
        pond::TheEnvironment().StepClock(true);
        pond::TheEnvironment().Advance(pond::TimeSpan::Days(daysPassed));
        app_.emplace(pond::app::Options{.data = folder, .content = PONDRA_CONTENT, .isOffscreen = true}, game_);
        Begin();
    }
    // There is no time limit: a garden that doesn't appear keeps the test here.
    void Begin() {
        while (!pond::app::FindVisible("cell_00")) Wait(0.1);
    }
    void Wait(double seconds) {
        // The clock moves before each frame, so Wait(0.1) plays about six frames of 1/60 s.
        for (double passed = 0; passed < seconds; passed += 1.0 / 60) {
            pond::TheEnvironment().Advance(pond::TimeSpan::Seconds(1.0 / 60));
            app_->PlayFrame();
            app_->AwaitNextFrame();
        }
    }
    static int Level() { return DeduzUrazod::Container::Get<Game::IPlayerGame>()->XpPointsHandler().Level(); }
    static int64_t Diamonds() {
        return DeduzUrazod::Container::Get<Game::IPlayerGame>()->GetCurrencyValue(Game::CurrencyType::Diamonds);
    }
    static void Grow(int level) {
        while (Level() < level)
            DeduzUrazod::Container::Get<Game::IPlayerGame>()->ModifyCurrency(Game::CurrencyType::XpPoints, 5);
    }

    // Waits longer than the delay of 1 that it schedules, which leaves time for the upload itself.
    void Save() {
        DeduzUrazod::Container::Get<Game::ICloudHelper>()->ScheduleUploadProgress(1);
        Wait(3);
    }
    void SignInAnew() {
        const auto cloud = DeduzUrazod::Container::Get<Game::ICloudHelper>();
        cloud->SignOut({});
        bool isOver = false;
        // The callback writes to a local variable, so this method must not return before it has
        // run.
        cloud->LogInFacebook(pond::Action<bool>([&](bool) { isOver = true; }));
        while (!isOver) Wait(0.1);
        Wait(0.5);
        if (!pond::app::FindVisible("Win1BtnDlg")) return;  // this garden is the better one
        app_->Restart();
        Wait(0.1);
        Begin();
    }

  private:
    // Declared before app_, which refers to it and so has to be destroyed first.
    Game::Startup game_;
    std::optional<pond::app::App> app_;
};

// Returns the gardens in the backend: "saves", or the copies for support, "sync".
inline pond::Json::List SavesOf(const std::filesystem::path& backend, const char* kind) {
    // The file has to exist already, as the result of reading it is dereferenced at once.
    pond::Json::List saves = *pond::Json::Parse(*pond::files::Read(backend / "saves.json")).AsList();
    std::erase_if(saves, [&](const pond::Json& save) { return save["kind"] != pond::Json(kind); });
    return saves;
}
