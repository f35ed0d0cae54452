// A pack of content that the store delivers together with the game.
#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "platform/base/task.h"

namespace pond {

class AssetPack {
  public:
    enum class Status { Pending, Available, Failed };

    explicit AssetPack(std::string name);  // requests it from the store; usually it is installed already
    Status GetStatus() const;
    Task<> Wait() const { return request_; }  // completes when it is available; throws a KitError if it can't be

    // Returns the archive that contains an asset of the pack, or nullopt if there is none or the pack isn't available.
    std::optional<std::filesystem::path> Find(std::string_view asset) const;

  private:
    std::string name_;
    Task<> request_;
};

}  // namespace pond
