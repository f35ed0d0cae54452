// The key of a resource: "group:name", or "group" for the whole group.
#pragma once
#include <string>
#include <string_view>

#include "engine/logging/logger.h"

namespace DeduzUrazod {

enum class ResourceType {
    Anim = 0,
    UISprite = 2,
    SceneSprite = 3,
    Sprite = 4,
    Video = 5,
    Audio = 6,
    ParticleSprite = 7
};
std::string_view NameOf(ResourceType type);

class CompositeKey {
  public:
    static constexpr char Delimiter = ':';

    CompositeKey() = default;
    explicit CompositeKey(std::string_view key);  // split at the first ':'
    CompositeKey(std::string_view group, std::string_view name);

    const std::string& FullKey() const { return full_; }  // without ':' if there is no name
    const std::string& GroupName() const { return group_; }
    const std::string& ResourceName() const { return name_; }
    void SetGroupName(std::string group);
    void SetResourceName(std::string name);
    bool Valid() const { return !full_.empty(); }
    bool HasResourceName() const { return Valid() && !name_.empty(); }

    static bool ValidateInputKey(std::string_view key, LogLevel level = LogLevel::Info);
    static bool HasDelimiter(std::string_view key) { return key.contains(Delimiter); }

  private:
    void Join();

    std::string group_, name_, full_;
};

}  // namespace DeduzUrazod
