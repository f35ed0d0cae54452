// Small pictures in texts, <sprite name="coin">, that come from a group of resources and have measures of their own. They
// are there as soon as the group is loaded; until then the text leaves out the picture. Other names are found as usual.
//     const auto coins = Make<Tavro_TMP_SpriteAsset>(Glyphs{{"coin", {.group = "shop", .horizontalAdvance = 40}}});
//     coins->OnBegin();
#pragma once
#include <map>
#include <optional>
#include <set>

#include "engine/resources/resource_key.h"
#include "platform/base/owner.h"
#include "platform/text/inline_pictures.h"

namespace DeduzUrazod {

struct GlyphData {
    std::string group;
    ResourceType resType = ResourceType::UISprite;  // or SceneSprite; others are never filled
    float horizontalBearingX = 0;                   // pixels from the pen to its left edge
    float horizontalBearingY = 0;                   // canvas units from the base line to its upper edge
    float horizontalAdvance = 0;                    // canvas units to the next letter
    float scale = 1;                                // 1: as high as a capital
};
using Glyphs = std::map<std::string, GlyphData>;

class Tavro_TMP_SpriteAsset final : public Owner {
  public:
    // A glyph that isn't here is looked for in the other one, which begins with it.
    explicit Tavro_TMP_SpriteAsset(Glyphs glyphs, std::shared_ptr<Tavro_TMP_SpriteAsset> fallback = {});

    void OnBegin();  // texts find its pictures from now on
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
