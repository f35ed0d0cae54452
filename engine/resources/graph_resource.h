// Loaded pictures: those of a group, or a single one.
//     const auto shop = ResManagerProvider::Get(ResourceType::UISprite)->GetResource<GraphResource>("shop");
//     if (shop) image.SetPicture(shop->GetLoadedSprite("panel"));
#pragma once
#include <map>

#include "engine/resources/counted_resource.h"
#include "platform/base/texts.h"
#include "platform/render/sprites.h"

namespace DeduzUrazod {

class GraphResource final : public CountedResource {
  public:
    using Sprite = std::shared_ptr<const gfx::Sprite>;

    GraphResource(ResourceType type, CompositeKey key) : CountedResource(type, std::move(key)) {}

    // By a picture's name in the group. Null, with an error line, when there is none or nothing is loaded yet.
    Sprite GetLoadedSprite(const std::string& name, LogLevel level = LogLevel::Info) const;
    // Of a single one.
    Sprite LoadedSprite() const { return sprites_.empty() ? nullptr : sprites_.begin()->second; }
    const std::map<std::string, Sprite, LessIgnoringCase>& LoadedSprites() const { return sprites_; }

    // A single one is known by its own name.
    const std::string& Key() const override;

    // For the manager, which loads it in parts, so that they can be spread over frames.
    std::optional<size_t> FindParts(LogLevel level);  // how many there are. Nothing: an error line has told why
    void Expect(size_t part);                         // it will be taken soon: threads may begin
    gfx::SpriteState Bring(size_t part);              // one more short step towards it
    void Take(size_t part);                           // costs next to nothing when it is ready
    bool HasAny() const;
    std::string Profile() const;  // for which its files were made

  private:
    std::string NameOf(const std::string& picture) const { return GetKey().GroupName() + ":" + picture; }

    std::vector<std::vector<std::string>> atlases_;            // the names of what is on each
    std::map<std::string, Sprite, LessIgnoringCase> sprites_;  // null for one that can't be shown
};

}  // namespace DeduzUrazod
