// Inline pictures in texts, such as <sprite name="coin">, that come from a resource group and have their own metrics.
// They are shown once the group is loaded; until then texts omit them. Other names are resolved as usual.
//     const auto coins = Make<Tavro_TMP_SpriteAsset>(Glyphs{{"coin", {.group = "shop", .horizontalAdvance = 40}}});
//     coins->OnBegin();
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>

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
};
using Glyphs = std::map<std::string, GlyphData>;

class Tavro_TMP_SpriteAsset final : public Owner {
  public:
    // Glyphs that aren't in this asset are searched in `fallback`, which is activated together with it.
    explicit Tavro_TMP_SpriteAsset(Glyphs glyphs, std::shared_ptr<Tavro_TMP_SpriteAsset> fallback = {});

    void OnBegin();  // makes its pictures available to texts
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

}  // namespace DeduzUrazod
