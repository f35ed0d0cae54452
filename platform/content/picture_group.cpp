/*
 * Finds the pictures of one group in its packs and combines each list of pictures with its texture
 * and borders. ReadList() makes a sheet without texture, which is all that Sheets() returns;
 * Find() adds the texture with WithTexture(). Packs are in ascending priority: if several have the
 * same picture, the last one wins. Find() first tries a list named like the picture, and only then
 * builds an index of all lists, which later calls reuse. Errors in borders or layout are logged,
 * and the group goes on without them.
 */
#include "platform/content/picture_group.h"

#include <fmt/format.h>

#include <ranges>

#include "platform/base/log.h"

namespace pond {

namespace {

constexpr std::string_view listEndings[] = {".sprites", ".txt"};

bool IsList(std::string_view file) {
    // Without a point the ending is empty and matches none.
    const std::string_view ending = file.substr(std::min(file.rfind('.'), file.size()));
    return std::ranges::any_of(listEndings, [&](std::string_view one) { return EqualIgnoringCase(one, ending); });
}

// Returns "page_1" for "page_1.sprites", without folders: textures aren't in the folders of their lists.
std::string BaseOf(std::string_view file) {
    // Without a slash, npos + 1 is 0 and nothing is removed.
    file.remove_prefix(file.rfind('/') + 1);
    return std::string(file.substr(0, file.rfind('.')));
}

bool Contains(const PictureSheet& sheet, std::string_view picture) {
    return std::ranges::any_of(sheet.pictures, [&](const auto& one) { return EqualIgnoringCase(one.name, picture); });
}

}  // namespace

bool IsOfLanguage(std::string_view pack) {
    // In "ui.de-DE.zip" the last dash before the ending is at 5, and the point at 2 shows that a
    // two-letter code precedes it. "my-ui.zip" has its dash at 2, too early for that.
    const size_t dash = pack.rfind('-', pack.rfind('.'));
    return dash != pack.npos && dash >= 3 && pack[dash - 3] == '.';
}

Content::PictureGroup::PictureGroup(std::string name, GraphProfile profile, std::string language,
                                    std::vector<Pack> packs, PackPtr rest)
    : name_(std::move(name)),
      profile_(std::move(profile)),
      language_(std::move(language)),
      packs_(std::move(packs)),
      rest_(std::move(rest)) {
    // Uses the members, since the parameters have been moved from by now.
    const auto borders = rest_ ? rest_->GetEntryData("borders.json") : std::nullopt;
    if (!borders) return;
    try {
        borders_ = ReadBorders(*borders, profile_.ppu);
    } catch (const std::exception& error) {
        LogError("The borders of group '{}' can't be read: {}", name_, error.what());
    }
}

const PictureLayout& Content::PictureGroup::Layout() {
    if (layout_) return *layout_;
    // Set before reading, so that a missing or invalid list leaves an empty layout and isn't read
    // and reported again on each call.
    layout_.emplace();
    const auto list = rest_ ? rest_->GetEntryData(LayoutFile(profile_.ppu)) : std::nullopt;
    try {
        if (list) layout_ = ReadLayout(*list, profile_.ppu, name_);
    } catch (const std::exception& error) {
        LogError("The layout of group '{}' can't be read: {}", name_, error.what());
    }
    return *layout_;
}

std::optional<PictureSheet> Content::PictureGroup::ReadList(const Pack& pack, const std::string& file) const {
    const auto list = pack.archive->GetEntryData(file);
    if (!list) {
        LogError("Can't read sprite data from: '{}/{}'!", pack.name, file);
        return std::nullopt;
    }
    const std::string base = BaseOf(file);
    PictureSheet sheet;
    sheet.name = fmt::format("{}:{}", name_, base);
    // Keeps sheets of different languages apart: page_1 of the group "ui" is "ui:page_1", and
    // "ui:page_1.de-DE" if it is from a pack of that language, unless that is the internal one.
    if (pack.language != InternalLanguage) sheet.name += "." + pack.language;
    sheet.location = fmt::format("{}:{}", pack.name, TextureName(pack, base));
    sheet.language = pack.language;
    sheet.pixelsPerUnit = static_cast<float>(profile_.ppu);
    if (!ReadSpriteList(*list, sheet)) return {};
    for (SheetPicture& picture : sheet.pictures) {
        // Borders are stored apart from the lists, by the picture's name; pictures without an
        // entry keep what the list gave them.
        const auto border = borders_.find(picture.name);
        if (border != borders_.end()) picture.border = border->second;
    }
    return sheet;
}

std::string Content::PictureGroup::TextureName(const Pack& pack, const std::string& base) const {
    using enum GraphResourcesFormat;
    const GraphResourcesFormat format = profile_.format;
    if (format == Png || format == Jng || format == Webp) return fmt::format("{}.{}", base, NameOf(format));
    // Only etc1 textures can be in an ".etc" file, which is preferred if the pack has it. The
    // remaining formats use ".pvr".
    return format == Etc1 && pack.archive->HasEntry(base + ".etc") ? base + ".etc" : base + ".pvr";
}

std::optional<PictureSheet> Content::PictureGroup::WithTexture(PictureSheet sheet, const Pack& pack,
                                                               const std::string& file) const {
    const std::string base = BaseOf(file), texture = TextureName(pack, base);
    if (!pack.archive->HasEntry(texture)) LogError("Can't read texture data from: '{}/{}'!", pack.name, texture);
    auto bytes = pack.archive->GetEntryData(texture);
    if (!bytes) return {};
    sheet.texture = *std::move(bytes);
    // For these formats transparency is in a second texture with the same ending:
    // "page_1_alpha.etc" for "page_1.etc". If there is none, `alpha` stays empty.
    if (profile_.format == GraphResourcesFormat::Etc1 || profile_.format == GraphResourcesFormat::Pvrtc)
        sheet.alpha = pack.archive->GetEntryData(base + "_alpha" + texture.substr(base.size())).value_or("");
    return sheet;
}

template <class Take>
void Content::PictureGroup::ForEachList(Take take) const {
    // File names of at least this length, such as "atlas_locale_0.txt", are lists of other languages.
    constexpr size_t languageNames = 18;
    for (const Pack& pack : packs_) {
        // Packs of the group's own language are read in full; in the others, lists with long names
        // are left out. "atlas_locale_0.txt" has exactly 18 characters, "page_1.sprites" only 14.
        const bool skipsLanguages = pack.language != language_;
        for (const std::string& file : pack.archive->EntriesNames()) {
            if (IsList(file) && !(skipsLanguages && file.size() >= languageNames)) take(pack, file);
        }
    }
}

std::vector<PictureSheet> Content::PictureGroup::Sheets() const {
    std::vector<PictureSheet> sheets;
    ForEachList([&](const Pack& pack, const std::string& file) {
        // A list that can't be read is left out, and the others are still returned.
        if (auto sheet = ReadList(pack, file)) sheets.push_back(*std::move(sheet));
    });
    return sheets;
}

std::optional<PictureSheet> Content::PictureGroup::Find(const std::string& picture) {
    // Backwards, so that the pack with the highest priority is asked first.
    for (const Pack& pack : std::views::reverse(packs_)) {
        for (std::string_view ending : listEndings) {
            const std::string file = fmt::format("{}{}", picture, ending);
            auto sheet = pack.archive->HasEntry(file) ? ReadList(pack, file) : std::nullopt;
            // A list can have the name of a picture that is in another one.
            if (sheet && Contains(*sheet, picture)) return WithTexture(*std::move(sheet), pack, file);
        }
    }
    // The index is built only when it is needed, since this reads every list of the group.
    if (lists_.empty()) {
        ForEachList([&](const Pack& pack, const std::string& file) {
            const auto sheet = ReadList(pack, file);
            if (!sheet) return;
            // Later lists overwrite earlier ones, which gives the last pack priority here too. The
            // entries point into `packs_`, so that vector mustn't change once the index exists.
            for (const SheetPicture& one : sheet->pictures) lists_[one.name] = {&pack, file};
        });
    }
    const auto found = lists_.find(picture);
    if (found == lists_.end()) return {};
    // If this list has "mill" and "tree", but a later pack has its own "tree", the index leads
    // "tree" there, and the sheet returned for "mill" comes without it.
    const auto& list = found->second;
    auto sheet = ReadList(*list.first, list.second);
    if (sheet) sheet = WithTexture(*std::move(sheet), *list.first, list.second);
    // Removes pictures that another pack replaces; otherwise they would be shown again.
    if (sheet) std::erase_if(sheet->pictures, [&](const SheetPicture& one) { return lists_.at(one.name) != list; });
    return sheet;
}

}  // namespace pond
