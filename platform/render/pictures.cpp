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

struct Pictures::Arriving {
    explicit Arriving(std::shared_ptr<Decoding> decoding) : decoding(std::move(decoding)) {}
    Arriving(const Arriving&) = delete;

    PictureSheet& File() const { return decoding->File(); }
    std::string NameOf(const SheetPicture& picture) const {
        return File().name.substr(0, File().name.find(':') + 1) + picture.name;
    }

    std::shared_ptr<Decoding> decoding;
    bool isDecoded = false;
    Pixels pixels;
    std::shared_ptr<Texture> texture;
    std::optional<Pages::Place> place;  // none on a texture of its own
    int written = 0, rows = 0;
};

Pictures::Pictures(Content& content, Device& device, Pages& pages) : content_(content), device_(device), pages_(pages) {
    pages_.makeRoom = [this] { DropUnheld(); };
}
Pictures::~Pictures() { pages_.makeRoom = nullptr; }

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
    const auto arriving = std::make_shared<Arriving>(begun);
    for (const SheetPicture& picture : begun->File().pictures) expected_[arriving->NameOf(picture)] = arriving;
}

std::shared_ptr<Decoding> Pictures::Begin(Content& content, const std::string& name) {
    auto file = content.Picture(name);
    return file ? Decoding::Begin(*std::move(file)) : nullptr;
}

SpriteState Pictures::Bring(std::string_view name) {
    const auto expected = expected_.find(name);
    constexpr int pixelsAtOnce = 1 << 16;
    return expected == expected_.end() ? SpriteState::Ready : Step(*expected->second, pixelsAtOnce);
}

SpriteState Pictures::Step(Arriving& arriving, int pixelsAtOnce) {
    if (!arriving.isDecoded) {
        Decoding::HandToThreads(arriving.decoding);
        if (!arriving.decoding->IsReady()) return SpriteState::Decoding;
        Receive(arriving);
    } else if (arriving.written < arriving.rows) {
        const Pixels& pixels = arriving.pixels;
        const int from = arriving.written, count = std::max(4, pixelsAtOnce / pixels.width / 4 * 4);
        arriving.written = count < arriving.rows - from ? from + count : arriving.rows;
        if (arriving.place)
            pages_.Write(*arriving.place, pixels, from, arriving.written);
        else if (count >= arriving.rows)
            arriving.texture->Upload(0, 0, 0, pixels);
        else
            arriving.texture->Upload(0, 0, from, pixels.Rows(from, arriving.written));
    }
    return arriving.written < arriving.rows ? SpriteState::Arriving : SpriteState::Ready;
}

void Pictures::Receive(Arriving& arriving) {
    auto decoded = arriving.decoding->Take();
    arriving.isDecoded = true;
    PictureSheet& file = arriving.File();
    if (!decoded) return LogError(fmt::format("Picture \"{}\" can't be read: {}", file.name, decoded.error()));
    const Pixels& pixels = arriving.pixels = *std::move(decoded);
    KeepWithin(pixels.width, pixels.height, file);
    const bool isTile = std::ranges::any_of(file.pictures, &SheetPicture::isTile);
    if (isTile || std::max(pixels.width, pixels.height) > Pages::Largest) {
        arriving.texture =
            device_.MakeTexture(pixels.width, pixels.height, isTile ? TextureUse::Tile : TextureUse::Plain);
        arriving.rows = pixels.height;
        constexpr size_t many = 8 << 20;  // 32 MB
        if ((largePixels_ += pixels.data.size()) > many) DropUnheld();
    } else {
        arriving.place = pages_.Reserve(pixels.width, pixels.height);
        arriving.texture = pages_.GetTexture();
        arriving.rows = Pages::RowsOf(pixels.height);
    }
}

void Pictures::Load(const std::string& name) {
    const auto expected = expected_.find(name);
    std::shared_ptr<Arriving> arriving;
    if (expected != expected_.end())
        arriving = expected->second;
    else if (auto file = content_.Picture(name))
        arriving = std::make_shared<Arriving>(std::make_shared<Decoding>(*std::move(file)));
    if (!arriving) return LogError(fmt::format("There is no picture \"{}\"", name));
    std::erase_if(expected_, [&](const auto& entry) { return entry.second == arriving; });
    if (!arriving->isDecoded) Receive(*arriving);
    Step(*arriving, std::numeric_limits<int>::max());
    Show(*arriving);
}

void Pictures::Show(const Arriving& arriving) {
    Sheet sheet{.place = arriving.place};
    for (const SheetPicture& picture : arriving.File().pictures) {
        auto& sprite = sprites_[arriving.NameOf(picture)];
        if (!arriving.texture || picture.width == 0) continue;
        sprite = std::make_shared<const Sprite>(
            SpriteOf(arriving.File(), picture, arriving.place.value_or(Pages::Place()), arriving.texture));
        sheet.sprites.push_back(sprite);
    }
    if (arriving.texture) sheets_[arriving.File().name] = std::move(sheet);
}

void Pictures::DropUnused() {
    for (const auto& [name, arriving] : std::exchange(expected_, {})) {
        if (const auto place = std::exchange(arriving->place, {})) pages_.Free(*place);
    }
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
