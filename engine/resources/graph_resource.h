// Loaded pictures: those of a group, or a single one.
//     const auto shop = ResManagerProvider::Get(ResourceType::UISprite)->GetResource<GraphResource>("shop");
//     if (const auto panel = shop ? shop->GetLoadedSprite("panel") : nullptr) image.SetPicture(panel->Picture);
#pragma once
#include <cstddef>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/resources/counted_resource.h"
#include "platform/base/texts.h"
#include "platform/content/graph_profile.h"
#include "platform/content/layouts.h"
#include "platform/render/sprites.h"

namespace DeduzUrazod {

// Returns the profile that a group's pictures were made for.
std::optional<GraphProfile> ProfileOf(const std::string& group);

// A picture with what others need to show it, too.
struct LoadedSprite {
    std::string GroupName, Name;
    ResourceType ResType;
    std::shared_ptr<const gfx::Sprite> Picture;

    // `sprite` is "group:name", or empty for a picture without a name. Returns null if `picture` is null.
    static std::shared_ptr<LoadedSprite> Of(const std::string& sprite, std::shared_ptr<const gfx::Sprite> picture,
                                            ResourceType type);
    static void Describe();
};

class GraphResource final : public CountedResource {
  public:
    using Sprite = std::shared_ptr<DeduzUrazod::LoadedSprite>;

    GraphResource(ResourceType type, CompositeKey key) : CountedResource(type, std::move(key)) {}

    // Returns a picture of the group by its name. Logs an error and returns null if it is missing or not yet loaded.
    Sprite GetLoadedSprite(const std::string& name, LogLevel level = LogLevel::Info) const;
    // For a resource that is a single picture.
    Sprite LoadedSprite() const { return sprites_.empty() ? nullptr : sprites_.begin()->second; }
    // Loads a single picture, unless `holder` already holds it. Returns null if there is none.
    static std::shared_ptr<GraphResource> Load(const std::string& key, Owner& holder);

    // The positions of the group's pictures and objects in their scene. Empty if it has none.
    const PictureLayout& Layout() const;
    std::optional<Vector2> Position() const;  // of a single picture
    std::optional<GraphProfile> LoadedProfile() const { return ProfileOf(GetKey().GroupName()); }

    // For a single picture, its name without the group.
    const std::string& Key() const override;

    // For the manager, which loads the resource in parts, so that they can be spread over frames.
    std::optional<size_t> FindParts(LogLevel level);  // their number; on failure logs an error
    void Preload(size_t part);                        // begins to decode it on background threads
    gfx::SpriteState LoadStep(size_t part);           // performs the next short step of loading
    void Take(size_t part);                           // takes nearly no time if the part is ready
    bool HasAny() const;
    static void Describe();

  private:
    std::string NameOf(const std::string& picture) const { return GetKey().GroupName() + ":" + picture; }

    std::vector<std::vector<std::string>> atlases_;            // names of the pictures in each
    std::map<std::string, Sprite, LessIgnoringCase> sprites_;  // null if a picture can't be shown
};

}  // namespace DeduzUrazod
