// Loaded pictures: those of a group, or a single one.
//     const auto shop = ResManagerProvider::Get(ResourceType::UISprite)->GetResource<GraphResource>("shop");
//     if (shop) image.SetPicture(shop->GetLoadedSprite("panel"));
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
#include "platform/content/layouts.h"
#include "platform/render/sprites.h"

namespace DeduzUrazod {

class GraphResource final : public CountedResource {
  public:
    using Sprite = std::shared_ptr<const gfx::Sprite>;

    GraphResource(ResourceType type, CompositeKey key) : CountedResource(type, std::move(key)) {}

    // Returns a picture of the group by its name. Logs an error and returns null if it is missing or not yet loaded.
    Sprite GetLoadedSprite(const std::string& name, LogLevel level = LogLevel::Info) const;
    // For a resource that is a single picture.
    Sprite LoadedSprite() const { return sprites_.empty() ? nullptr : sprites_.begin()->second; }
    const std::map<std::string, Sprite, LessIgnoringCase>& LoadedSprites() const { return sprites_; }

    // The positions of the group's pictures and objects in their scene. Empty if it has none.
    const PictureLayout& Layout() const;
    std::optional<Vector2> Position() const;  // of a single picture

    // For a single picture, its name without the group.
    const std::string& Key() const override;

    // For the manager, which loads the resource in parts, so that they can be spread over frames.
    std::optional<size_t> FindParts(LogLevel level);  // their number; on failure logs an error
    void Preload(size_t part);                        // begins to decode it on background threads
    gfx::SpriteState LoadStep(size_t part);           // performs the next short step of loading
    void Take(size_t part);                           // takes nearly no time if the part is ready
    bool HasAny() const;
    std::string Profile() const;  // graphics profile of its files

  private:
    std::string NameOf(const std::string& picture) const { return GetKey().GroupName() + ":" + picture; }

    std::vector<std::vector<std::string>> atlases_;            // names of the pictures in each
    std::map<std::string, Sprite, LessIgnoringCase> sprites_;  // null if a picture can't be shown
};

}  // namespace DeduzUrazod
