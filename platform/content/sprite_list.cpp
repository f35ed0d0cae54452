/*
 * Turns the text of a sprite list into the pictures of a sheet, and checks them against the size
 * of the texture once that is known. ReadSpriteList() appends what ReadLine() makes of each line;
 * KeepWithin() then cuts the list short or empties single pictures.
 */
#include "platform/content/sprite_list.h"

#include <fmt/format.h>

#include <stdexcept>
#include <tuple>
#include <utility>

#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/content/list_lines.h"

namespace pond {

namespace {

std::optional<SheetPicture> ReadLine(std::string_view line, bool repeats) {
    const auto parts = SplitLine(line);
    if (!parts) return {};
    std::string_view block = parts->block, behind = block;
    const std::vector<int> rect = TakeNumbers(behind, "Rect=", 4);
    if (rect.empty()) return {};
    SheetPicture picture{std::string(parts->name), rect[0], rect[1], rect[2], rect[3]};

    // The size may come before the rectangle.
    std::string_view sizes = block.starts_with("Rect=") ? behind : block;
    // If the block begins with the rectangle, the search goes on behind it, otherwise it covers
    // the whole block, as for "Size=40 40; Rect=0 0 40 40".
    const std::vector<int> size = TakeNumbers(sizes, "Size=", 2);
    // A tile needs both: a sheet that repeats and a size of its own.
    picture.isTile = repeats && !size.empty();
    picture.wholeWidth = size.empty() ? rect[2] : size[0];
    picture.wholeHeight = size.empty() ? rect[3] : size[1];
    // The list's order is left, bottom, right, top: "Margin=16 24 16 12" gives left 16, top 12,
    // right 16 and bottom 24.
    if (const auto sides = TakeNumbers(block, "Margin=", 4); !sides.empty())
        picture.margin = {.left = sides[0], .top = sides[3], .right = sides[2], .bottom = sides[1]};
    return picture;
}

void LogUnreadableSprite(const PictureSheet& sheet, std::string_view line) {
    LogError("Can't parse sprite data for sprite '' in atlas '{}'!\nSpriteData: {}", sheet.location, line);
}

}  // namespace

bool ReadSpriteList(std::string_view list, PictureSheet& sheet) try {
    bool isFirst = true, repeats = false;
    while (const auto line = TakeLine(list)) {
        // Only the first line can be the header. A later one that begins with a brace is read as a
        // picture.
        if (std::exchange(isFirst, false) && line->starts_with('{')) {
            repeats = !std::ranges::search(*line, std::string_view("wrap"), {}, LowerCase).empty();
            continue;
        }
        auto picture = ReadLine(*line, repeats);
        if (!picture) {
            LogWarning("Can't parse atlas data string: '{}' for atlas '{}'!", *line, sheet.location);
            LogUnreadableSprite(sheet, *line);
            break;
        }
        sheet.pictures.push_back(*std::move(picture));
    }
    return true;
} catch (const std::runtime_error& error) {
    LogError("The sprites of atlas '{}' can't be read: {}", sheet.location, error.what());
    // This also removes pictures that the sheet had before the call.
    sheet.pictures.clear();
    return false;
}

void KeepWithin(int width, int height, PictureSheet& sheet) {
    for (auto picture = sheet.pictures.begin(); picture != sheet.pictures.end(); ++picture) {
        const auto& [name, x, y, w, h] =
            std::tie(picture->name, picture->x, picture->y, picture->width, picture->height);
        // The distance between the lower edges of picture and texture, in 64 bits so that extreme
        // numbers can't overflow. With a height of 256, y=4 and h=160 give 92; a negative result
        // means that the picture reaches below the texture.
        const int64_t bottom = int64_t{height} - h - y;
        if (bottom < 0 || bottom >= height || x >= width) {
            LogError(
                "Wrong sprite data for sprite '{}' in atlas texture '{}'!\nx={}, y={}, width={}, height={}, texture "
                "width={}, texture height={}",
                name, sheet.location, x, bottom, w, h, width, height);
            LogUnreadableSprite(sheet, fmt::format("{} {{Rect={} {} {} {}}}", name, x, y, w, h));
            sheet.pictures.erase(picture, sheet.pictures.end());
            return;
        }
        // The lower edge has passed above, so this leaves negative positions, empty pictures and
        // those that are too wide. They stay in the list, without a size.
        if (x >= 0 && y >= 0 && w > 0 && h > 0 && int64_t{x} + w <= width) continue;
        LogError("Can't create sprite '{}'!", name);
        picture->width = picture->height = 0;
    }
}

}  // namespace pond
