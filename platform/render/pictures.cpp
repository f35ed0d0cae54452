#include "platform/render/pictures.h"

#include "platform/base/log.h"

namespace gfx {
namespace {

Sides operator*(const SheetPicture::Sides& s, float unit) {
    return {s.left * unit, s.top * unit, s.right * unit, s.bottom * unit};
}
Sides operator-(const Sides& a, const Sides& b) {
    return {a.left - b.left, a.top - b.top, a.right - b.right, a.bottom - b.bottom};
}

Sprite SpriteOf(const PictureSheet& sheet, const SheetPicture& picture, const Pages::Place& place,
                std::shared_ptr<const Texture> texture) {
    const float unit = 1 / sheet.pixelsPerUnit;
    const auto width = static_cast<float>(texture->Width()), height = static_cast<float>(texture->Height());
    Sprite sprite;
    sprite.layer = static_cast<uint8_t>(place.layer);
    sprite.area = {static_cast<float>(place.x + picture.x) / width, static_cast<float>(place.y + picture.y) / height,
                   static_cast<float>(picture.width) / width, static_cast<float>(picture.height) / height};
    sprite.margin = picture.margin * unit;
    const auto w = static_cast<float>(picture.isTile ? picture.wholeWidth : picture.width);
    const auto h = static_cast<float>(picture.isTile ? picture.wholeHeight : picture.height);
    sprite.size = {w * unit - sprite.margin.left - sprite.margin.right,
                   h * unit - sprite.margin.top - sprite.margin.bottom};
    if (const Sides border = picture.border * unit; border != Sides()) sprite.border = border - sprite.margin;
    sprite.isTile = picture.isTile;
    sprite.texture = std::move(texture);
    return sprite;
}

}  // namespace

Pictures::Pictures(Content& content, Device& device, Pages& pages) : content_(content), device_(device), pages_(pages) {
    pages_.makeRoom = [this] { DropUnheld(); };
}

std::shared_ptr<const Sprite> Pictures::Find(std::string_view name) {
    if (auto known = sprites_.find(name); known != sprites_.end()) return known->second;
    std::string wanted(name);
    Load(wanted);
    return sprites_[wanted];
}

void Pictures::Expect(std::string_view name) {
    if (sprites_.contains(name) || expected_.contains(name)) return;
    Expect(Begin(content_, std::string(name)));
}

void Pictures::Expect(const std::shared_ptr<Decoding>& begun) {
    if (!begun) return;
    const std::string group = begun->File().name.substr(0, begun->File().name.find(':') + 1);
    for (const SheetPicture& picture : begun->File().pictures) expected_[group + picture.name] = begun;
}

std::shared_ptr<Decoding> Pictures::Begin(Content& content, const std::string& name) {
    auto file = content.Picture(name);
    return file ? Decoding::Begin(*std::move(file)) : nullptr;
}

bool Pictures::IsReady(std::string_view name) const {
    const auto expected = expected_.find(name);
    return expected == expected_.end() || expected->second->IsReady();
}

void Pictures::Load(const std::string& name) {
    const auto expected = expected_.find(name);
    std::shared_ptr<Decoding> decoding;
    if (expected != expected_.end())
        decoding = expected->second;
    else if (auto file = content_.Picture(name))
        decoding = std::make_shared<Decoding>(*std::move(file));
    if (!decoding) return LogError(fmt::format("There is no picture \"{}\"", name));
    std::erase_if(expected_, [&](const auto& entry) { return entry.second == decoding; });
    const auto pixels = decoding->Take();
    if (!pixels)
        return LogError(fmt::format("Picture \"{}\" can't be read: {}", decoding->File().name, pixels.error()));
    Show(decoding->File(), *pixels);
}

void Pictures::Show(PictureSheet& file, const Pixels& pixels) {
    KeepWithin(pixels.width, pixels.height, file);
    const bool isTile = std::ranges::any_of(file.pictures, &SheetPicture::isTile);
    Sheet sheet;
    std::shared_ptr<Texture> texture = pages_.GetTexture();
    if (isTile || std::max(pixels.width, pixels.height) > Pages::Largest) {
        texture = device_.MakeTexture(pixels.width, pixels.height, isTile ? TextureUse::Tile : TextureUse::Plain);
        texture->Upload(0, 0, 0, pixels);
        constexpr size_t many = 8 << 20;  // 32 MB
        if ((largePixels_ += pixels.data.size()) > many) DropUnheld();
    } else {
        sheet.place = pages_.Add(pixels);
    }
    const std::string group = file.name.substr(0, file.name.find(':') + 1);
    for (const SheetPicture& picture : file.pictures) {
        if (picture.width == 0) continue;
        auto sprite =
            std::make_shared<const Sprite>(SpriteOf(file, picture, sheet.place.value_or(Pages::Place()), texture));
        sprites_[group + picture.name] = sprite;
        sheet.sprites.push_back(std::move(sprite));
    }
    sheets_[file.name] = std::move(sheet);
}

void Pictures::DropUnused() {
    expected_.clear();
    DropUnheld();
}

void Pictures::DropUnheld() {
    largePixels_ = 0;
    // Held by the sheet and by the list of names, and by nobody else.
    auto isUnused = [](const std::shared_ptr<const Sprite>& sprite) { return sprite.use_count() <= 2; };
    for (auto entry = sheets_.begin(); entry != sheets_.end();) {
        auto& [place, sprites] = entry->second;
        if (!std::ranges::all_of(sprites, isUnused)) {
            ++entry;
            continue;
        }
        std::erase_if(sprites_, [&](auto& known) { return std::ranges::find(sprites, known.second) != sprites.end(); });
        if (place) pages_.Free(*place);
        entry = sheets_.erase(entry);
    }
}

}  // namespace gfx
