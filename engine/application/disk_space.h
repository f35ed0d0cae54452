// Checks that the device has 100 MiB of free disk space: at each start, and when the app returns to the foreground.
#pragma once
#include <cstdint>
#include <memory>
#include <utility>

#include "engine/core/native_plugin.h"
#include "platform/base/task.h"

namespace pond::system_ui {
struct Dialog;
}

namespace DeduzUrazod {

// Says that the disk is full: in English until the texts are loaded.
system_ui::Dialog NoSpaceDialog();

class DiskSpaceChecker {
  public:
    static constexpr int64_t FreeSpaceRequirement = 100 << 20;

    explicit DiskSpaceChecker(std::shared_ptr<INativePlugin> plugin) : plugin_(std::move(plugin)) {}
    bool IsEnough() const { return plugin_->FreeFileSystemSizeInBytes() >= FreeSpaceRequirement; }
    // Calls back once there is enough space. Until then it shows a dialog repeatedly; if the texts aren't loaded yet,
    // the dialog's button quits the game instead.
    void Check(const Action<>& onEnoughSpace) const;
    void ShowNoDiskSpaceDialog(const Action<>& onComplete) const;

  private:
    std::shared_ptr<INativePlugin> plugin_;
};

}  // namespace DeduzUrazod
