/*
 * Lets the caller continue only when enough disk space is free, and otherwise explains the problem
 * in a system dialog. Check() calls itself again from the dialog's callback, so it repeats without
 * blocking.
 */
#include "engine/application/disk_space.h"

#include "engine/texts/locale_manager.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/system_ui/system_ui.h"

namespace DeduzUrazod {

system_ui::Dialog NoSpaceDialog() {
    LocaleManager* texts = LocaleManager::Instance();
    if (texts && texts->IsGroupExists("preload"))
        return {.message = texts->GetString("preload", "NO_SPACE_ERROR"), .yes = texts->GetString("preload", "BTN_OK")};
    return {.title = "Critical error",
            .message =
                "Not enough space on the device to play the game.\nConsider deleting apps or content you no longer "
                "need and try again.",
            .yes = "OK"};
}

void DiskSpaceChecker::Check(const Action<>& onEnoughSpace) const {
    if (IsEnough()) return onEnoughSpace();
    LogWarning("Not enough space on the device, only {}bytes is free!", plugin_->FreeFileSystemSizeInBytes());
    // Decided before the dialog opens, so the button keeps the meaning it had when the dialog was
    // shown.
    const bool isPlaying = LocaleManager::Instance() != nullptr;
    // Captures a copy of the checker, because the original may be a temporary that is gone when
    // the user answers.
    ShowNoDiskSpaceDialog([self = *this, onEnoughSpace, isPlaying] {
        if (isPlaying)
            self.Check(onEnoughSpace);
        else
            app::TheApp().Quit();
    });
}

void DiskSpaceChecker::ShowNoDiskSpaceDialog(const Action<>& onComplete) const {
    // The answer is ignored: closing the dialog in any way counts as done.
    system_ui::ShowDialog(NoSpaceDialog(), [onComplete](system_ui::DialogAnswer) { onComplete(); });
}

}  // namespace DeduzUrazod
