#include "game/hud/tell_and_quit.h"

#include "engine/core/app_paths.h"
#include "engine/database/database_rescue.h"
#include "platform/app/app.h"
#include "platform/system_ui/system_ui.h"

namespace Game::Windows {
namespace {

using system_ui::DialogAnswer;

void Ask(system_ui::Dialog dialog, void (*onAnswer)(DialogAnswer)) {
    static bool isAsked = false;
    if (std::exchange(isAsked, true)) return;
    system_ui::ShowDialog(std::move(dialog), [onAnswer](DialogAnswer answer) {
        isAsked = false;
        onAnswer(answer);
    });
}

std::vector<DeduzUrazod::SchemaProfile> Schema() {
    return DeduzUrazod::SchemaUpdater::ReadProfiles(app::TheApp().GetContent());
}

// Between two runs, when nobody uses the database.
Task<> Rescue(app::App&) {
    co_await NextFrame();
    DeduzUrazod::DatabaseRescue::Execute(DeduzUrazod::AppPaths::DatabaseFile(), Schema());
}

}  // namespace

void TellAndQuit(std::string message) {
    Ask({.message = std::move(message)}, [](DialogAnswer) { app::TheApp().Quit(); });
}

void OfferRescue(std::string otherwise) {
    if (DeduzUrazod::DatabaseRescue::IsWhole(DeduzUrazod::AppPaths::DatabaseFile(), Schema()))
        return TellAndQuit(std::move(otherwise));
    Ask({.message = "Some pages of your garden’s book are torn. Go on with all that can still be read?",
         .yes = "Go on",
         .no = "Not now"},
        [](DialogAnswer answer) {
        if (answer == DialogAnswer::Yes)
            app::TheApp().Restart(Rescue(app::TheApp()));
        else
            app::TheApp().Quit();
    });
}

}  // namespace Game::Windows
