#include "game/merge_board/view/artwork.h"

#include "engine/logging/logger.h"
#include "engine/resources/resource_key.h"
#include "engine/scenes/items/layout_position.h"
#include "platform/app/app.h"
#include "platform/content/content.h"
#include "platform/render/sprites.h"

namespace Game::MergeGames {

Vector2 GetItemOffset(int level, const Rect& first, const Rect& picture) {
    constexpr int columns = 4, rows = 4;
    if (level < 1 || level > columns * rows) {
        DeduzUrazod::LogManager::GetLogger("UiHelper").WarningFormat("GetItemOffset. Level {} is not supported", level);
        return {};
    }
    const auto column = static_cast<float>((level - 1) % columns), row = static_cast<float>((level - 1) / columns);
    return picture.Center() - first.Center() - Vector2(first.width * column, -first.height * row);
}

Vector2 OffsetAsDrawn(const Image& image, int level, Point cells) {
    const DeduzUrazod::CompositeKey key(image.Sprite());
    const PictureLayout& layout = DeduzUrazod::LayoutOf(key.GroupName());
    const auto position = layout.find(key.ResourceName());
    const auto picture = position == layout.end() ? nullptr : image.Picture();
    if (!picture || picture->size.x <= 0) return {};
    const auto file = app::TheContent().Picture(image.Sprite());
    const bool isSharp = file && file->pixelsPerUnit > 1;
    const Rect first = isSharp ? Rect{184.5f, 484, 99.5f, 99.5f} : Rect{184, 484, 100, 100};
    const Rect place{first.x, first.y - first.height * static_cast<float>(cells.y - 1),
                     first.width * static_cast<float>(cells.x), first.height * static_cast<float>(cells.y)};
    const Rect drawn{position->second.x, position->second.y, picture->size.x, picture->size.y};
    const float scale = image.Host().Size().x / picture->size.x;
    return GetItemOffset(cells == Point(1, 1) ? level : 1, place, drawn) * scale;
}

}  // namespace Game::MergeGames
