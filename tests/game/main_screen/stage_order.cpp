// The main screen in the real game: its panels, and what is stored, reported, heard and felt when a stage of the garden
// is restored, in this order.
#include <doctest/doctest.h>

#include "engine/core/container.h"
#include "engine/scenes/scenes_manager.h"
#include "game/decor/decor_locations_manager.h"
#include "game/decor/ui_decor_location.h"
#include "game/economy/player_game.h"
#include "game/main_screen/main_screen.h"
#include "platform/audio/audio.h"
#include "platform/files/files.h"
#include "platform/lua/state.h"
#include "platform/ui/canvas.h"
#include "tests/game/full_game.h"
#include "tests/logged.h"

using namespace Game;

namespace {

// Plays nothing, but logs the moment at which the sound of a restored stage starts. This puts the
// sound into the same log as the other steps, where their order can be compared.
struct LoudOutput final : audio::Output {
    std::filesystem::path outside;  // the log of calls to the device

    explicit LoudOutput(std::filesystem::path outside) : outside(std::move(outside)) {}
    void Start(int, std::shared_ptr<const audio::Clip> clip, double, const audio::VoiceSettings&) override {
        if (!clip->name.contains("restore_fragment")) return;
        // The device's log is read at the moment of playing. If it already contains a success, the
        // vibration came before the sound, and the line differs from the expected "played".
        LogInfo(files::Read(outside).value_or("").contains("Success") ? "> vibrated, then played" : "> played");
    }
    void Change(int, const audio::VoiceSettings&) override {}
    void Stop(int) override {}
    void SetVolume(audio::Group, float) override {}
    void Suspend(bool) override {}
};

// Starts the real game with a silent output and enough gold for one stage, and returns once the
// main screen can be used.
struct Gardening : Owner, FullGame {
    Gardening() {
        audio::SetOutput(std::make_unique<LoudOutput>(Outside()));
        Container::Get<IPlayerGame>()->ModifyCurrency(CurrencyType::Gold, 65);
        // The scene changes over several frames, so frames are played until the play button can be
        // seen.
        Container::Get<IScenesManager>()->SwitchScene("main_screen").RunDetached();
        while (!app::FindVisible("btnPlay")) app->PlayFrame();
        Wait(1);
    }
    std::filesystem::path Outside() const { return folder.path / "outside.jsonl"; }
    static PointerEvent At(const Object& object) {
        PointerEvent finger;
        // The press and the current position are equal, as for a finger that has just touched the
        // object and hasn't moved yet.
        finger.position = finger.pressPosition = TheScreen().ToPixels(object.WorldPosition());
        return finger;
    }
};

}  // namespace

TEST_CASE("a restored stage is stored, then reported to the script, then heard and felt") {
    Gardening player;
    auto& screen = dynamic_cast<MainScreen&>(*Container::Get<IScenesManager>()->CurSceneObject());
    UiDecorLocation& garden = *screen.Host().GetInChildren<UiDecorLocation>();
    UiDecorStage& stage = *garden.Host().GetInChildren<UiDecorStage>();
    // Reads the gold inside the event, so the logged amount shows whether the price of 65 was
    // already paid when the stage was reported as completed.
    Container::Get<IDecorLocationsManager>()->OnStageCompleted.Add(player, [] {
        LogInfo("> stored, {} gold left", Container::Get<IPlayerGame>()->GetCurrencyValue(CurrencyType::Gold));
    });
    // Wraps the script's function: "own" keeps the one the screen came with and is called after
    // the mark is printed, so the screen still does its usual work.
    screen.Script().LuaObject->Run(
        "local own = extern_OnDecorStageCompleted function extern_OnDecorStageCompleted() print('> reported') own() "
        "end",
        "test");
    const int64_t gold = Container::Get<IPlayerGame>()->GetCurrencyValue(CurrencyType::Gold);

    garden.OnClickActionSpot(0);
    player.Wait(0.5);
    PointerEvent finger = Gardening::At(stage.ActionSpot().Icon());
    const Logged logged;
    garden.OnDragBegin(finger);
    finger.position = Gardening::At(stage.RestoreSpot()).position;
    garden.OnDrag(finger);
    garden.OnDragEnd(finger);
    CHECK(screen.VMode() == ViewMode::DecorAction);  // until the new pictures are in place
    player.Wait(3);
    CHECK(screen.VMode() == ViewMode::Default);

    std::string order;
    for (const std::string& line : logged.lines) {
        // Keeps what follows the mark and drops other lines: a line ending in "> played" adds
        // "played; ".
        if (const size_t mark = line.find("> "); mark != std::string::npos) order += line.substr(mark + 2) + "; ";
    }
    CHECK(order == fmt::format("stored, {} gold left; reported; played; ", gold - 65));
    CHECK(files::Read(player.Outside())->contains("Success"));  // the vibration
}

TEST_CASE("the panels of the main screen can move again after one was destroyed on its way") {
    Gardening player;
    auto& screen = dynamic_cast<MainScreen&>(*Container::Get<IScenesManager>()->CurSceneObject());
    CHECK(screen.SetViewMode(ViewMode::DecorViewing));
    // No frame is played after the change of the view, so the panel is destroyed while its
    // movement is still under way.
    Destroy(*app::FindVisible("footerPanel"));
    player.Wait(1);
    CHECK(screen.SetViewMode(ViewMode::Default));
    player.Wait(1);
    // A movement of the destroyed panel that was still counted would keep this above 0.
    CHECK(screen.PanelsAnimCount() == 0);
}
