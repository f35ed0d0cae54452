// The pictures of a group, from its packs:
//     kit_webp@2x.zip        sprite lists (NAME.sprites or NAME.txt) and their textures (NAME.webp)
//     kit_webp@2x.de-DE.zip  the same, for pictures that differ in a language
//     kit.zip                borders and layouts; there may be one for the language too
#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/content/borders.h"
#include "platform/content/content.h"
#include "platform/content/graph_profile.h"
#include "platform/content/layouts.h"

namespace pond {

// Returns true for a pack of one language, such as "kit_webp@2x.de-DE.zip".
bool IsOfLanguage(std::string_view pack);

class Content::PictureGroup {
  public:
    struct Pack {
        std::string name, language;
        PackPtr archive;
    };
    // Pictures of later packs replace those of earlier ones. `rest` contains borders and layouts, and may be null.
    PictureGroup(std::string name, GraphProfile profile, std::string language, std::vector<Pack> packs, PackPtr rest);

    const GraphProfile& Profile() const { return profile_; }
    // Returns the sheet that contains the picture, with its texture.
    std::optional<PictureSheet> Find(const std::string& picture);
    // Returns all sheets, without textures.
    std::vector<PictureSheet> Sheets() const;
    // Reads it on first use. Empty if there is none.
    const PictureLayout& Layout();

  private:
    std::optional<PictureSheet> ReadList(const Pack& pack, const std::string& file) const;
    std::optional<PictureSheet> WithTexture(PictureSheet sheet, const Pack& pack, const std::string& file) const;
    std::string TextureName(const Pack& pack, const std::string& base) const;

    template <class Take>
    void ForEachList(Take take) const;

    std::string name_;
    GraphProfile profile_;
    std::string language_;
    std::vector<Pack> packs_;
    PackPtr rest_;
    PictureBorders borders_;
    std::optional<PictureLayout> layout_;
    // Pack and list file of each picture. Only filled when a picture is requested that has no list of its own.
    std::map<std::string, std::pair<const Pack*, std::string>, LessIgnoringCase> lists_;
};

}  // namespace pond
