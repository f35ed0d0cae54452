// A pack of content that the store delivers together with the game.
#pragma once
#include "platform/base/task.h"

class AssetPack {
  public:
    enum class Status { Pending, Available, Failed };

    explicit AssetPack(std::string name);  // asks the store for it; mostly it is there already
    Status GetStatus() const;
    Task<> Wait() const { return request_; }  // until it is available; a KitError when that can't be

    // The archive that holds an asset of the pack. Nothing when it has no such asset or isn't available.
    std::optional<std::filesystem::path> Find(std::string_view asset) const;

  private:
    std::string name_;
    Task<> request_;
};
