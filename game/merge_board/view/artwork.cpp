/*
 * Sizes pictures and moves them to where they stood in the shared artwork, and converts areas
 * between canvases. SetupSprite() chooses the size, then asks OffsetAsDrawn() for the shift, which
 * looks up the picture's recorded position and lets GetItemOffset() compare it with its place in
 * the grid. UiHelper offers these calculations to scripts, with a few small helpers for rectangles
 * and colors.
 */
#include "game/merge_board/view/artwork.h"

#include <cmath>
#include <memory>
#include <optional>

#include "engine/core/conversions.h"
#include "engine/logging/logger.h"
#include "engine/resources/graph_resource.h"
#include "engine/scenes/items/layout_position.h"
#include "game/merge_board/items/merge_resources.h"
#include "platform/app/app.h"
#include "platform/content/content.h"
#include "platform/render/sprites.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {

Vector2 GetItemOffset(int level, const Rect& first, const Rect& picture) {
    constexpr int columns = 4, rows = 4;
    if (level < 1 || level > columns * rows) {
        LogManager::GetLogger("UiHelper").Warning("GetItemOffset. Level {} is not supported", level);
        return {};
    }
    // Levels count from 1, and y grows upwards, so a lower row has a smaller y. Level 6 gives
    // column 1 and row 1: with a first place at (184, 484) of 100 by 100, its place is centered at
    // (334, 434), and a picture centered at (340, 430) gets the offset (6, -4).
    const auto column = static_cast<float>((level - 1) % columns), row = static_cast<float>((level - 1) / columns);
    return picture.Center() - first.Center() - Vector2(first.width * column, -first.height * row);
}

Vector2 OffsetAsDrawn(const Image& image, int level, Point cells) {
    const CompositeKey key(image.Sprite());
    const PictureLayout& layout = LayoutOf(key.GroupName());
    const auto position = layout.find(key.ResourceName());
    const auto picture = position == layout.end() ? nullptr : image.Picture();
    // Besides missing pictures, this keeps a width of zero out of the division below.
    if (!picture || picture->size.x <= 0) return {};
    const auto file = app::TheContent().Picture(image.Sprite());
    const bool isSharp = file && file->pixelsPerUnit > 1;
    const Rect first = isSharp ? Rect{184.5f, 484, 99.5f, 99.5f} : Rect{184, 484, 100, 100};
    // A rectangle's y is its lower edge, so further rows extend the place downwards. For 2 by 2
    // cells, {184, 484, 100, 100} becomes {184, 384, 200, 200}.
    const Rect place{first.x, first.y - first.height * static_cast<float>(cells.y - 1),
                     first.width * static_cast<float>(cells.x), first.height * static_cast<float>(cells.y)};
    const Rect drawn{position->second.x, position->second.y, picture->size.x, picture->size.y};
    // The offset is in units of the artwork. A picture 200 wide that is shown 100 wide needs only
    // half of it.
    const float scale = image.Host().Size().x / picture->size.x;
    // The place of a larger object already covers all its cells; its real level would shift that
    // by whole areas.
    return GetItemOffset(cells == Point(1, 1) ? level : 1, place, drawn) * scale;
}

void SetupSprite(Image& image, const std::string& sprite, int level, const PictureSize& size, Point cells) {
    image.SetSprite(sprite);
    const auto shown = image.Picture();
    if (!shown) return image.Host().SetSize(size.room);
    // The smaller ratio keeps the whole picture inside the room: 200 by 100 in a room of 100 by
    // 100 gives 0.5, thus 100 by 50. A fixed scale overrides both this and the limit.
    float scale = size.isFitted ? std::min(size.room.x / shown->size.x, size.room.y / shown->size.y) : 1;
    if (size.isLimited) scale = std::min(scale, 1.0f);
    if (size.fixedScale > 0) scale = size.fixedScale;
    // The size must be set before OffsetAsDrawn() is called, which derives its scale from it.
    image.Host().SetSize(shown->size * scale);
    const Object* parent = image.Host().Parent();
    if (level > 0 && parent) image.Host().SetWorldPosition(parent->ToWorld(OffsetAsDrawn(image, level, cells)));
}

Rect GetWorldRect(const Object& area, const Ref<Canvas>& target) {
    const auto corners = area.WorldCorners();
    Vector2 lowerLeft = corners[0], upperRight = corners[2];
    // Without a target, or for an area outside any canvas, the corners stay in world units.
    // Otherwise they go through screen pixels, which both canvases have in common.
    const Canvas* own = target ? area.GetInParents<Canvas>() : nullptr;
    if (own) {
        for (Vector2* corner : {&lowerLeft, &upperRight}) {
            const Vector2 pixels = Utils::CanvasToScreenPoint(*corner, *own);
            *corner = Utils::ScreenToCanvasPoint(pixels, *target);
        }
    }
    const Vector2 size = upperRight - lowerLeft;
    return {lowerLeft.x, lowerLeft.y, size.x, size.y};
}

// --- For scripts

namespace {

// Halves are rounded to even.
Rect GetWorldRectInt(const Object& area) {
    // Position and size are rounded separately, so the right edge can move by more than a half: x
    // 10.4 and width 5.4 become 10 and 5, which ends at 15 instead of 15.8.
    const Rect exact = GetWorldRect(area, nullptr);
    return {std::nearbyint(exact.x), std::nearbyint(exact.y), std::nearbyint(exact.width),
            std::nearbyint(exact.height)};
}

// Rectangles that only touch have an intersection without an area.
Rect RectIntersection(Rect a, Rect b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    // Rectangles that are apart give a negative width or height here, which the next line turns
    // into an empty one.
    const Rect common{x, y, std::min(a.XMax(), b.XMax()) - x, std::min(a.YMax(), b.YMax()) - y};
    return common.width >= 0 && common.height >= 0 ? common : Rect();
}

// The bytes are alpha, red, green and blue, from the highest one down.
Color ConvertAndroidColor(uint32_t color) {
    // Alpha comes first in the number but last in Color: 0x80FF0000 becomes red 1, green 0, blue 0
    // and alpha 128/255.
    const auto part = [color](int shift) { return static_cast<float>(color >> shift & 255) / 255; };
    return {part(16), part(8), part(0), part(24)};
}

// Scripts can't choose the room; both sprite functions below use this one.
constexpr Vector2 room{100, 100};

}  // namespace

void UiHelper::Describe() {
    Class<UiHelper> c("Game.MergeGames.UiHelper");
    c.staticMethod("GetWorldRect", &MergeGames::GetWorldRect);
    c.staticMethod("GetWorldRectInt", GetWorldRectInt);
    c.staticMethod("RectIntersection", RectIntersection);
    c.staticMethod("ConvertAndroidColor", ConvertAndroidColor);
    c.staticMethod("GetItemOffset", &MergeGames::GetItemOffset);
    c.staticMethod("SetupSprite",
                   +[](const Ref<Image>& image, const std::optional<std::shared_ptr<GraphResource>>& picture, int level,
                       bool isFitted, float fixedScale, bool isLimited) {
        const std::string sprite = picture ? (*picture)->FullKey() : "";
        if (image) MergeGames::SetupSprite(*image, sprite, level, {room, isFitted, fixedScale, isLimited});
    });
    // Unlike SetupSprite above, this takes the picture's key from the item and never enlarges a
    // picture.
    c.staticMethod("SetItemSprite", +[](const Ref<Image>& image, const std::string& itemKey, int level,
                                        const IMergeGameResourceManager& items, ResKeyType kind, bool isFitted) {
        if (image) MergeGames::SetupSprite(*image, items.GetResKey(itemKey, kind), level, {room, isFitted, 0, true});
    });
}

}  // namespace Game::MergeGames
