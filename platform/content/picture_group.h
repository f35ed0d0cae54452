// The pictures of a group, as they lie in its packs.
//     kit_webp@2x.zip        sprite lists (NAME.sprites or NAME.txt) and their textures (NAME.webp)
//     kit_webp@2x.de-DE.zip  the same for what looks different in a language
//     kit.zip                its borders and layouts, for which there may be one of the language too
#pragma once
#include "platform/content/borders.h"
#include "platform/content/content.h"
#include "platform/content/graph_profile.h"
#include "platform/content/layouts.h"

class Content::PictureGroup {
  public:
    struct Pack {
        std::string name, language;
        PackPtr archive;
    };
    // Of the packs, later ones replace pictures of earlier ones. The last may be null.
    PictureGroup(std::string name, GraphProfile profile, std::string language, std::vector<Pack> packs, PackPtr rest);

    const GraphProfile& Profile() const { return profile_; }
    // The sheet that holds the picture, with its texture.
    std::optional<PictureSheet> Find(const std::string& picture);
    // All, without textures.
    std::vector<PictureSheet> Sheets() const;
    // Read when it is first needed. Empty when there is none.
    const PictureLayout& Layout();

  private:
    std::optional<PictureSheet> ReadList(const Pack& pack, const std::string& file) const;
    std::optional<PictureSheet> WithTexture(const Pack& pack, const std::string& file) const;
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
    // Where each picture lies, once one was asked for that has no list of its own.
    std::map<std::string, std::pair<const Pack*, std::string>, LessIgnoringCase> lists_;
};
