#include "platform/content/sprite_list.h"

#include <charconv>

#include "platform/base/log.h"
#include "platform/base/texts.h"

namespace {

int Number(std::string_view text) {
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    const bool isGood = error == std::errc() && end == text.data() + text.size();
    if (!isGood && !text.empty()) throw std::runtime_error("Input string was not in a correct format.");
    return number;
}

// Takes `count` numbers behind a key like "Rect=" from the text, with the sign that ends them. None when they aren't
// complete.
std::vector<int> TakeNumbers(std::string_view& text, std::string_view key, size_t count) {
    const size_t begin = text.find(key);
    if (begin == text.npos) return {};
    std::string_view rest = text.substr(begin + key.size());
    std::vector<std::string_view> parts;
    while (parts.size() < count) {
        const size_t end = parts.size() + 1 < count ? rest.find(' ') : rest.find_first_of("};");
        if (end == rest.npos) return {};
        parts.push_back(rest.substr(0, end));
        rest.remove_prefix(end + 1);
    }
    text = rest;
    std::vector<int> numbers;
    std::ranges::transform(parts, std::back_inserter(numbers), Number);
    return numbers;
}

std::optional<SheetPicture> ReadLine(std::string_view line, bool repeats) {
    const size_t blank = line.find(' '), brace = std::min(line.find('{', std::min(blank, line.size())), line.size());
    std::string_view block = line.substr(std::min(brace + 1, line.size())), behind = block;
    const std::vector<int> rect = TakeNumbers(behind, "Rect=", 4);
    if (blank == 0 || blank == line.npos || rect.empty()) return {};
    SheetPicture picture{std::string(line.substr(0, blank)), rect[0], rect[1], rect[2], rect[3]};

    // The size may stand before the rectangle.
    std::string_view sizes = block.starts_with("Rect=") ? behind : block;
    const std::vector<int> size = TakeNumbers(sizes, "Size=", 2);
    picture.isTile = repeats && !size.empty();
    picture.wholeWidth = size.empty() ? rect[2] : size[0];
    picture.wholeHeight = size.empty() ? rect[3] : size[1];
    if (const auto sides = TakeNumbers(block, "Margin=", 4); !sides.empty())
        picture.margin = {.left = sides[0], .top = sides[3], .right = sides[2], .bottom = sides[1]};
    return picture;
}

std::string_view TakeLine(std::string_view& text) {
    const size_t end = std::min(text.find_first_of("\r\n"), text.size());
    const std::string_view line = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    return line;
}

void TellEndOfList(const PictureSheet& sheet, std::string_view line) {
    LogError(fmt::format("Can't parse sprite data for sprite '' in atlas '{}'!\nSpriteData: {}", sheet.place, line));
}

}  // namespace

bool ReadSpriteList(std::string_view list, PictureSheet& sheet) try {
    bool isFirst = true, repeats = false;
    while (!list.empty()) {
        const std::string_view line = TakeLine(list);
        if (line.empty()) continue;
        if (std::exchange(isFirst, false) && line.starts_with('{')) {
            repeats = !std::ranges::search(line, std::string_view("wrap"), {}, LowerCase).empty();
            continue;
        }
        auto picture = ReadLine(line, repeats);
        if (!picture) {
            LogWarning(fmt::format("Can't parse atlas data string: '{}' for atlas '{}'!", line, sheet.place));
            TellEndOfList(sheet, line);
            break;
        }
        sheet.pictures.push_back(*std::move(picture));
    }
    return true;
} catch (const std::runtime_error& error) {
    LogError(fmt::format("The sprites of atlas '{}' can't be read: {}", sheet.place, error.what()));
    sheet.pictures.clear();
    return false;
}

void KeepWithin(int width, int height, PictureSheet& sheet) {
    for (auto picture = sheet.pictures.begin(); picture != sheet.pictures.end(); ++picture) {
        const auto& [name, x, y, w, h] =
            std::tie(picture->name, picture->x, picture->y, picture->width, picture->height);
        const int64_t bottom = int64_t{height} - h - y;
        if (bottom < 0 || bottom >= height || x >= width) {
            LogError(
                fmt::format("Wrong sprite data for sprite '{}' in atlas texture '{}'!\n"
                            "x={}, y={}, width={}, height={}, texture width={}, texture height={}",
                            name, sheet.place, x, bottom, w, h, width, height));
            TellEndOfList(sheet, fmt::format("{} {{Rect={} {} {} {}}}", name, x, y, w, h));
            sheet.pictures.erase(picture, sheet.pictures.end());
            return;
        }
        if (x >= 0 && y >= 0 && w > 0 && h > 0 && int64_t{x} + w <= width) continue;
        LogError(fmt::format("Can't create sprite '{}'!", name));
        picture->width = picture->height = 0;
    }
}
