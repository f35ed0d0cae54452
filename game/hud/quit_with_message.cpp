/*
 * Ends the game with a dialog when its data can't be used, or offers to rescue a damaged database.
 * OfferDatabaseRescue inspects the file and turns each state into a message, or into an offer
 * whose acceptance restarts the app with Rescue. All dialogs go through ShowDialogOnce, so one at
 * most is open. hasRescueFailed carries the outcome of a rescue into the following run.
 */
#include "game/hud/quit_with_message.h"

#include "engine/application/disk_space.h"
#include "engine/core/app_paths.h"
#include "engine/database/database_rescue.h"
#include "platform/app/app.h"
#include "platform/preferences/preferences.h"
#include "platform/system_ui/system_ui.h"

namespace Game::Windows {
namespace {

using system_ui::DialogAnswer;

// The answer handler is a plain function pointer, so the lambdas passed here can't capture
// anything.
void ShowDialogOnce(system_ui::Dialog dialog, void (*onAnswer)(DialogAnswer)) {
    static bool isAsked = false;
    // The first call finds false and goes on; later ones find true and return, dropping their
    // dialog and handler.
    if (std::exchange(isAsked, true)) return;
    system_ui::ShowDialog(std::move(dialog), [onAnswer](DialogAnswer answer) {
        // Cleared before the handler runs, so that the handler could open a dialog itself.
        isAsked = false;
        onAnswer(answer);
    });
}

// Empty if the profiles can't be read from the game's content.
std::optional<std::vector<SchemaProfile>> Schema() { return SchemaUpdater::ReadProfiles(app::TheContent()); }

bool hasRescueFailed = false;  // the next run finds the same damage, and then reports the failure

// Runs between two runs of the game, while nothing uses the database.
Task<> Rescue(app::App&) {
    co_await NextFrame();
    // Otherwise, the rescued garden would count as the one that this device has saved last, which may be more complete.
    app::TheApp().GetPreferences().Delete("__cloud_helper_save_hash__");
    // Assumes failure first, so that an unreadable schema counts as one as well.
    hasRescueFailed = true;
    if (const auto schema = Schema()) hasRescueFailed = !DatabaseRescue::Execute(AppPaths::DatabaseFile(), *schema);
}

}  // namespace

void ShowMessageAndQuit(std::string message) {
    ShowDialogOnce({.message = std::move(message)}, [](DialogAnswer) { app::TheApp().Quit(); });
}

void QuitForDamagedGame() { ShowMessageAndQuit("The game is damaged. Please install it again."); }
void QuitForFullDisk() {
    ShowDialogOnce(NoSpaceDialog(), [](DialogAnswer) { app::TheApp().Quit(); });
}
void QuitForRefusedStorage() {
    ShowMessageAndQuit("This phone lets the game store nothing. Restart it, then try again.");
}

void OfferDatabaseRescue(std::string fallback) {
    using State = DatabaseState;
    // Without the schema the database can't be inspected, and the fault lies with the game's own
    // files.
    const auto schema = Schema();
    if (!schema) return QuitForDamagedGame();
    switch (DatabaseRescue::Inspect(AppPaths::DatabaseFile(), *schema)) {
        case State::Intact: return ShowMessageAndQuit(std::move(fallback));
        case State::InUse:
            return ShowMessageAndQuit("Another program is using your garden. Close other apps, then try again.");
        case State::Refused:
            return ShowMessageAndQuit("This phone doesn’t let the game read your garden. Restart it, then try again.");
        case State::DiskFull: return QuitForFullDisk();
        case State::Unreadable:
            return ShowMessageAndQuit("Your garden can’t be read just now. Restart your phone, then try again.");
        case State::Damaged: break;
    }
    // Reading the flag also clears it, so a failed rescue is reported once instead of being
    // offered again at once.
    if (std::exchange(hasRescueFailed, false)) return QuitForRefusedStorage();
    ShowDialogOnce({.message = "Some pages of your garden’s book are torn. Go on with all that can still be read?",
                    .yes = "Go on",
                    .no = "Not now"},
                   [](DialogAnswer answer) {
        // Any answer other than Yes quits.
        if (answer == DialogAnswer::Yes)
            app::TheApp().Restart(Rescue(app::TheApp()));
        else
            app::TheApp().Quit();
    });
}

}  // namespace Game::Windows
