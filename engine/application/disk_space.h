// Whether the phone has room for the game's files: 100 MiB at each start and each return to it.
#pragma once
#include "engine/core/native_plugin.h"
#include "platform/base/task.h"

namespace DeduzUrazod {

class DiskSpaceChecker {
  public:
    static constexpr int64_t FreeSpaceRequirement = 100 << 20;

    explicit DiskSpaceChecker(std::shared_ptr<INativePlugin> plugin) : plugin_(std::move(plugin)) {}
    bool IsEnough() const { return plugin_->FreeFileSystemSizeInBytes() >= FreeSpaceRequirement; }
    // Calls back when there is enough. Until then a dialog says so again and again; before there are texts, its button
    // ends the game.
    void Check(const Action<>& onEnoughSpace) const;

  private:
    std::shared_ptr<INativePlugin> plugin_;
};

}  // namespace DeduzUrazod
