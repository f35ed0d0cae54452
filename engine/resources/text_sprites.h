// Inline pictures in texts, such as <sprite name="coin">, that come from a resource group and have their own metrics.
// They are shown once the group is loaded; until then texts omit them. Other names are resolved as usual.
//     const auto coins = Make<Tavro_TMP_SpriteAsset>(Glyphs{{"coin", {.group = "shop", .horizontalAdvance = 40}}});
//     coins->OnBegin();
// Content defines them in the file data/text_sprites.json:
//     { "coin": { "group": "shop", "horizontalAdvance": 40 } }
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/container.h"
#include "engine/resources/resource_key.h"
#include "platform/base/owner.h"
#include "platform/text/inline_pictures.h"

namespace DeduzUrazod {

struct GlyphData {
    std::string group;
    ResourceType resType = ResourceType::UISprite;  // or SceneSprite; other types aren't supported
    float horizontalBearingX = 0;                   // pixels from the pen to its left edge
    float horizontalBearingY = 0;                   // canvas units from the baseline to its upper edge
    float horizontalAdvance = 0;                    // canvas units to the next letter
    float scale = 1;                                // 1: as high as a capital letter
    static void Describe();
};
using Glyphs = std::map<std::string, GlyphData>;

class Tavro_TMP_SpriteAsset final : public Owner {
  public:
    // Glyphs that aren't in this asset are searched in `fallback`, which is activated together with it.
    explicit Tavro_TMP_SpriteAsset(Glyphs glyphs, std::shared_ptr<Tavro_TMP_SpriteAsset> fallback = {});

    void OnBegin();  // makes its pictures available to texts, and registers it with the holder below
    void OnEnd();

  protected:
    void OnEnding() override { OnEnd(); }

  private:
    using Group = std::pair<ResourceType, std::string>;
    void Fill(const Group& group);
    void OnLoaded(const std::string& group);
    std::optional<lettering::InlinePicture> Find(std::string_view name) const;

    Glyphs glyphs_;
    std::shared_ptr<Tavro_TMP_SpriteAsset> fallback_;
    std::map<std::string, lettering::InlinePicture, std::less<>> pictures_;
    std::set<Group> awaited_;
};

// Keeps active assets until the game ends or restarts in place.
class ITMP_SpriteAssetsHolder {
  public:
    virtual ~ITMP_SpriteAssetsHolder() = default;
    virtual void Register(std::shared_ptr<Tavro_TMP_SpriteAsset> asset) = 0;
};
class TMP_SpriteAssetsHolder final : public ITMP_SpriteAssetsHolder, public IDisposable {
  public:
    void Register(std::shared_ptr<Tavro_TMP_SpriteAsset> asset) override { assets_.push_back(std::move(asset)); }
    void Dispose() override;

    // Registers the service, and activates the asset of the content if there is one.
    static void Start();

  private:
    std::vector<std::shared_ptr<Tavro_TMP_SpriteAsset>> assets_;
};

}  // namespace DeduzUrazod
