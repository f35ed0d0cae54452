/*
 * Turns picture files into sprites, at once or in small steps, and lets go of them when nobody
 * else holds them. A file on its way is an Arriving, listed in expected_ under the name of each
 * picture in it; Step() takes it through decoding, finding room and uploading rows. Find()
 * finishes whatever is left of that and has Show() move the result to sprites_, by picture name,
 * and sheets_, by file. Both hold the same Sprite objects, and DropUnheld() counts on exactly
 * these two holders.
 */
#include "platform/render/pictures.h"

#include "platform/base/log.h"

namespace pond::gfx {
namespace {

Sides operator*(const SheetPicture::Sides& s, float unit) {
    return {s.left * unit, s.top * unit, s.right * unit, s.bottom * unit};
}
Sides operator-(const Sides& a, const Sides& b) {
    return {a.left - b.left, a.top - b.top, a.right - b.right, a.bottom - b.bottom};
}

// `wholeWidth` and `wholeHeight` are the size of the texture, in the same pixels as `slot`.
Sprite SpriteOf(const PictureSheet& sheet, const SheetPicture& picture, const Atlas::Slot& slot, int wholeWidth,
                int wholeHeight) {
    const float unit = 1 / sheet.pixelsPerUnit;
    const auto width = static_cast<float>(wholeWidth), height = static_cast<float>(wholeHeight);
    Sprite sprite;
    sprite.layer = static_cast<uint8_t>(slot.layer);
    // A tile continues to the right and upwards, where its texture repeats.
    const auto w = static_cast<float>(picture.isTile ? picture.wholeWidth : picture.width);
    const auto h = static_cast<float>(picture.isTile ? picture.wholeHeight : picture.height);
    // A tile keeps its lower left corner and grows from there, so its area can begin above the
    // texture. With a texture and picture 64 high and a whole height of 192, y is (64 - 192) / 64
    // = -2 and the height is 3.
    sprite.area = {static_cast<float>(slot.x + picture.x) / width,
                   (static_cast<float>(slot.y + picture.y + picture.height) - h) / height, w / width, h / height};
    sprite.margin = picture.margin * unit;
    // At 100 pixels per unit, a picture 100 wide with margins of 10 on the left and right is 0.8
    // units wide.
    sprite.size = {w * unit - sprite.margin.left - sprite.margin.right,
                   h * unit - sprite.margin.top - sprite.margin.bottom};
    // The border is counted from the outer edge, so the margin comes off: 30 pixels with a margin
    // of 10 leave 20. Without any border this is skipped, or the margin would make it negative.
    if (const Sides border = picture.border * unit; border != Sides()) sprite.border = border - sprite.margin;
    sprite.isTile = picture.isTile;
    return sprite;
}

}  // namespace

// Its fields tell how far it has come: isDecoded, then a texture, then written reaching rows.
// Pixels with a width of 0 after decoding mean that the file couldn't be read.
struct Pictures::Arriving {
    explicit Arriving(std::shared_ptr<Decoding> decoding) : decoding(std::move(decoding)) {}
    Arriving(const Arriving&) = delete;

    PictureSheet& File() const { return decoding->File(); }
    std::string NameOf(const SheetPicture& picture) const {
        // Replaces what follows the colon: the file "ui:page" with a picture "star" gives
        // "ui:star". Without a colon, npos + 1 is 0 and the picture's name stands alone.
        return File().name.substr(0, File().name.find(':') + 1) + picture.name;
    }

    bool IsTile() const { return std::ranges::any_of(File().pictures, &SheetPicture::isTile); }
    // Answers correctly only once the pixels have been received, since it depends on their size.
    // In the atlas a tile would repeat its neighbours instead of itself.
    bool IsForAtlas() const {  // otherwise it gets a texture of its own
        return std::max(pixels.width, pixels.height) <= Atlas::Largest && !IsTile() && !decoding->GetPlanes();
    }

    std::shared_ptr<Decoding> decoding;
    bool isDecoded = false;
    bool isOld = false;  // was kept by DropExpected() before
    Pixels pixels;
    std::shared_ptr<Texture> texture;
    std::optional<Atlas::Slot> slot;      // empty for a texture of its own
    int wholeWidth = 0, wholeHeight = 0;  // size of the texture, in the picture's pixels
    int written = 0, rows = 0;
};

Pictures::Pictures(Content& content, Device& device, Atlas& atlas) : content_(content), device_(device), atlas_(atlas) {
    // The callback holds a plain pointer to this object, and the atlas lives longer, so the
    // destructor must take it back.
    atlas_.makeRoom = [this] { DropUnheld(); };
}
Pictures::~Pictures() { atlas_.makeRoom = nullptr; }

std::shared_ptr<const Sprite> Pictures::Find(std::string_view name) {
    if (auto found = sprites_.find(name); found != sprites_.end()) return found->second;
    std::string wanted(name);
    Load(wanted);
    // If nothing was loaded, this adds a null entry. Later calls find it and return null without
    // reading or logging again, until DropUnused() removes it.
    return sprites_[wanted];
}

void Pictures::Preload(std::string_view name) {
    if (sprites_.contains(name) || expected_.contains(name)) return;
    Preload(Begin(content_, std::string(name)));
}

void Pictures::Preload(const std::shared_ptr<Decoding>& begun) {
    if (!begun) return;
    const auto arriving = std::make_shared<Arriving>(begun);
    // All names of a page lead to the same object, so the page is decoded once, whichever of its
    // pictures is asked for.
    for (const SheetPicture& picture : begun->File().pictures) expected_[arriving->NameOf(picture)] = arriving;
}

std::shared_ptr<Decoding> Pictures::Begin(Content& content, const std::string& name) {
    auto file = content.Picture(name);
    return file ? Decoding::Begin(*std::move(file)) : nullptr;
}

SpriteState Pictures::LoadStep(std::string_view name) {
    Preload(name);  // again, if it was dropped to make room for others
    const auto expected = expected_.find(name);
    // Ready also stands for a picture that is already loaded or doesn't exist. One whose steps are
    // done stays in expected_ until Find() shows it.
    return expected == expected_.end() ? SpriteState::Ready : Step(*expected->second);
}

// Does one step per call and returns Ready when none is left; calling it again after that changes
// nothing. A file that couldn't be read has no rows and is Ready at once.
SpriteState Pictures::Step(Arriving& arriving) {
    if (!arriving.isDecoded) {
        if (!arriving.decoding->IsReady()) return SpriteState::Decoding;
        Receive(arriving);
        return arriving.pixels.width == 0 ? SpriteState::Ready : SpriteState::Arriving;
    } else if (!arriving.texture && arriving.pixels.width > 0) {
        const Pixels& pixels = arriving.pixels;
        // While the atlas is still preparing, its answer is passed on and nothing is reserved, so
        // the next call comes back to this point.
        const auto room = arriving.IsForAtlas() ? atlas_.Prepare(pixels.width, pixels.height) : SpriteState::Ready;
        if (room != SpriteState::Ready) return room;
        FindRoom(arriving);
    } else if (arriving.written < arriving.rows) {
        const Pixels& pixels = arriving.pixels;
        constexpr int pixelsAtOnce = 1 << 16;  // memory for larger parts would be taken from the system each time
        // Whole groups of four rows: a width of 1000 gives 65, rounded down to 64. The minimum of
        // 4 keeps very wide pictures moving, for which the division gives 0.
        const int from = arriving.written, count = std::max(4, pixelsAtOnce / pixels.width / 4 * 4);
        arriving.written = count < arriving.rows - from ? from + count : arriving.rows;
        if (arriving.slot)
            atlas_.Write(*arriving.slot, pixels, from, arriving.written);
        else
            arriving.texture->Upload(0, 0, from, pixels.Rows(from, arriving.written));
    }
    return arriving.written < arriving.rows ? SpriteState::Arriving : SpriteState::Ready;
}

void Pictures::Receive(Arriving& arriving) {
    auto decoded = arriving.decoding->Take();
    // Set before the check, so that a damaged file isn't taken and logged a second time.
    arriving.isDecoded = true;
    PictureSheet& file = arriving.File();
    if (!decoded) return LogError("Picture \"{}\" can't be read: {}", file.name, decoded.error());
    const Pixels& pixels = arriving.pixels = *std::move(decoded);
    KeepWithin(pixels.width, pixels.height, file);
}

void Pictures::FindRoom(Arriving& arriving) {
    // Planes come first, since they bring their own bytes in place of the decoded pixels and never
    // go into the atlas.
    if (auto& planes = arriving.decoding->GetPlanes()) return ReceivePlanes(arriving, *planes);
    const Pixels& pixels = arriving.pixels;
    if (!arriving.IsForAtlas()) {
        arriving.texture =
            device_.MakeTexture(pixels.width, pixels.height, arriving.IsTile() ? TextureUse::Tile : TextureUse::Plain);
        arriving.rows = pixels.height;
        // This may drop other pictures, but not the arriving one, which isn't in sheets_ yet.
        CountLarge(pixels);
    } else {
        arriving.slot = atlas_.Reserve(pixels.width, pixels.height);
        arriving.texture = atlas_.GetTexture();
        arriving.rows = Atlas::RowsOf(pixels.height);
    }
    arriving.wholeWidth = arriving.texture->Width();
    arriving.wholeHeight = arriving.texture->Height();
}

void Pictures::CountLarge(const Pixels& pixels) {
    constexpr size_t many = 8 << 20;  // 32 MB
    // Counts pixels of four bytes. Two pictures of 2048 x 2048 reach the limit exactly, and the
    // next one goes over it. DropUnheld() starts the count again, even if everything is still
    // held.
    if ((largePixels_ += pixels.data.size()) > many) DropUnheld();
}

void Pictures::ReceivePlanes(Arriving& arriving, Planes& planes) {
    // Taken from the planes and not from the texture, because sprite areas are fractions of the
    // size in the picture's pixels.
    arriving.wholeWidth = planes.WholeWidth();
    arriving.wholeHeight = planes.WholeHeight();
    // Must be made before the bytes are moved out below, since its size is read from them.
    arriving.texture = device_.MakeTexture(planes.bytes.width, planes.bytes.height,
                                           planes.isOpaque ? TextureUse::OpaquePlanes : TextureUse::ClearPlanes);
    arriving.pixels = std::move(planes.bytes);
    arriving.rows = arriving.pixels.height;
    CountLarge(arriving.pixels);
}

void Pictures::Load(const std::string& name) {
    const auto expected = expected_.find(name);
    std::shared_ptr<Arriving> arriving;
    if (expected != expected_.end())
        arriving = expected->second;
    else if (auto file = content_.Picture(name))
        arriving = std::make_shared<Arriving>(std::make_shared<Decoding>(*std::move(file)));
    if (!arriving) return LogError("There is no picture \"{}\"", name);
    // Removes every name of the file, as Show() will list them in sprites_. The local pointer
    // keeps the object alive.
    std::erase_if(expected_, [&](const auto& entry) { return entry.second == arriving; });
    // Step() only takes a picture that is ready and would otherwise report Decoding over and over,
    // so the result is taken directly here.
    if (!arriving->isDecoded) Receive(*arriving);
    while (Step(*arriving) != SpriteState::Ready) {
    }
    Show(*arriving);
}

void Pictures::Show(const Arriving& arriving) {
    Sheet sheet{.slot = arriving.slot};
    for (const SheetPicture& picture : arriving.File().pictures) {
        const std::string name = arriving.NameOf(picture);
        // The entry is made even if there is nothing to show: it stays null, and Find() won't try
        // the damaged file again.
        auto& sprite = sprites_[name];
        if (!arriving.texture || picture.width == 0) continue;
        // A texture of its own has no slot; the default one puts the picture at the corner of
        // layer 0.
        Sprite shown = SpriteOf(arriving.File(), picture, arriving.slot.value_or(Atlas::Slot()), arriving.wholeWidth,
                                arriving.wholeHeight);
        shown.texture = arriving.texture;
        sheet.sprites.push_back(std::make_shared<Sprite>(std::move(shown)));
        // Any name from the file will do: MoveToLowerLayer() uses it to read the file again.
        sheet.picture = name;
        sprite = sheet.sprites.back();
    }
    if (arriving.texture) sheets_[arriving.File().name] = std::move(sheet);
}

void Pictures::DropExpected(bool onlyOld) {
    std::erase_if(expected_, [&](const auto& entry) {
        Arriving& arriving = *entry.second;
        if (onlyOld && !arriving.isOld) return false;
        // A page is listed once for each picture, but the exchange empties the slot, so its place
        // is freed only once.
        if (const auto slot = std::exchange(arriving.slot, {})) atlas_.Free(*slot);
        return true;
    });
    // What is expected now survives one call with `onlyOld` and is dropped by the next, unless it
    // was loaded in between.
    for (const auto& [name, arriving] : expected_) arriving->isOld = true;
}

void Pictures::DropUnused(bool keepsExpected) {
    DropExpected(keepsExpected);
    std::erase_if(sprites_, [](const auto& entry) { return !entry.second; });  // newer content may have these
    DropUnheld();
    // Comes last, when the places of everything dropped above are free to move into.
    CompactAtlas();
}

void Pictures::DropUnheld() {
    largePixels_ = 0;
    // Held only by the sheet and by `sprites_`.
    auto isUnused = [](const std::shared_ptr<Sprite>& sprite) { return sprite.use_count() <= 2; };
    for (auto entry = sheets_.begin(); entry != sheets_.end();) {
        auto& [picture, slot, sprites] = entry->second;
        // One held sprite keeps the whole sheet, since all its pictures share a texture or a slot.
        if (!std::ranges::all_of(sprites, isUnused)) {
            ++entry;
            continue;
        }
        std::erase_if(sprites_, [&](auto& entry) { return std::ranges::find(sprites, entry.second) != sprites.end(); });
        if (slot) atlas_.Free(*slot);
        entry = sheets_.erase(entry);
    }
}

void Pictures::CompactAtlas() {
    atlas_.FreeLayers();
    // Stops at the same layer twice: an expected picture may have its slot there, which isn't in
    // sheets_ and so can't be moved, and the loop would never end.
    for (int layer = atlas_.SpareLayer(), before = 0; layer > 0 && layer != before; layer = atlas_.SpareLayer()) {
        for (auto& [name, sheet] : sheets_) {
            // Giving up halfway is fine, as sheets already moved are complete and the others stay
            // where they were.
            if (sheet.slot && sheet.slot->layer == layer && !MoveToLowerLayer(layer, sheet)) return;
        }
        atlas_.FreeLayers();
        before = layer;
    }
}

// Reads the sheet's pictures again and moves them before `layer`. Whoever holds a sprite keeps the same object.
bool Pictures::MoveToLowerLayer(int layer, Sheet& sheet) {
    const auto slot = atlas_.ReserveBelow(layer, sheet.slot->width, sheet.slot->height);
    if (!slot) return false;
    auto file = content_.Picture(sheet.picture);
    const auto pixels = file ? Decoding(*file).Take() : std::unexpected("the picture no longer exists");
    // The sprites are only shifted, not measured again, so a file whose size has changed can't
    // take the new slot.
    if (!pixels || pixels->width != slot->width || pixels->height != slot->height) {
        atlas_.Free(*slot);
        return false;
    }
    atlas_.Write(*slot, *pixels, 0, Atlas::RowsOf(slot->height));
    // The shift as a fraction of the layer: with a side of 1024, from 100 to 612 is 0.5.
    const float x = static_cast<float>(slot->x - sheet.slot->x) / Atlas::Side;
    const float y = static_cast<float>(slot->y - sheet.slot->y) / Atlas::Side;
    for (const auto& sprite : sheet.sprites) {
        sprite->layer = static_cast<uint8_t>(slot->layer);
        sprite->area.x += x;
        sprite->area.y += y;
    }
    // The old slot is freed only after the new one is filled and the sprites point to it.
    atlas_.Free(*std::exchange(sheet.slot, slot));
    // Quads built earlier carry copies of the old layer and area.
    SpritesChanged();
    return true;
}

}  // namespace pond::gfx
