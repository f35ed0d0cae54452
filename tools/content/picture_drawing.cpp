#include <png.h>
#include <webp/decode.h>
#include <webp/encode.h>

#include <nlohmann/json.hpp>

#include "platform/files/files.h"
#include "tools/content/pictures.h"

namespace {

// Bump it when something here changes what comes out.
constexpr std::string_view Recipe = "pictures 1\n";

constexpr std::string_view EmojiPackage = "@lobehub/fluent-emoji-3d@1.1.0";

struct Pixels {
    int width = 0, height = 0;
    std::vector<uint32_t> colors;  // not premultiplied
    uint32_t* Row(int y) { return colors.data() + size_t(y) * width; }
    const uint32_t* Row(int y) const { return colors.data() + size_t(y) * width; }
};

Pixels FromPng(std::string_view bytes) {
    png_image image{.version = PNG_IMAGE_VERSION};
    Pixels pixels;
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) throw BuildError(image.message);
    image.format = PNG_FORMAT_RGBA;
    pixels = {int(image.width), int(image.height), std::vector<uint32_t>(size_t(image.width) * image.height)};
    if (!png_image_finish_read(&image, nullptr, pixels.colors.data(), 0, nullptr)) throw BuildError(image.message);
    return pixels;
}

std::string ToPng(const uint8_t* rgba, int width, int height) {
    png_image image{.version = PNG_IMAGE_VERSION, .width = png_uint_32(width), .height = png_uint_32(height)};
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string bytes(size, '\0');
    png_image_write_to_memory(&image, bytes.data(), &size, 0, rgba, 0, nullptr);
    bytes.resize(size);
    return bytes;
}

std::string ToWebp(const Pixels& pixels, int quality) {
    WebPConfig config;
    WebPPicture picture;
    if (!WebPConfigInit(&config) || !WebPPictureInit(&picture)) throw BuildError("another libwebp than expected");
    if (quality == 100) {
        WebPConfigLosslessPreset(&config, 4);
    } else {
        config.quality = float(quality);
        config.method = 5;
        config.use_sharp_yuv = 1;
    }
    WebPMemoryWriter writer;
    WebPMemoryWriterInit(&writer);
    picture.use_argb = 1;
    picture.width = pixels.width;
    picture.height = pixels.height;
    picture.writer = WebPMemoryWrite;
    picture.custom_ptr = &writer;
    bool done =
        WebPPictureImportRGBA(&picture, reinterpret_cast<const uint8_t*>(pixels.colors.data()), pixels.width * 4) &&
        WebPEncode(&config, &picture);
    std::string bytes(reinterpret_cast<char*>(writer.mem), writer.size);
    WebPPictureFree(&picture);
    WebPMemoryWriterClear(&writer);
    if (!done) throw BuildError("a picture can't be packed");
    return bytes;
}

std::string Base64(std::string_view bytes) {
    constexpr std::string_view digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    std::string text;
    for (size_t i = 0; i < bytes.size(); i += 3) {
        uint32_t three = 0;
        for (size_t k = 0; k < 3; ++k) three = three << 8 | (i + k < bytes.size() ? uint8_t(bytes[i + k]) : 0);
        for (int k = 3; k >= 0; --k) text += digits[three >> (6 * k) & 63];
    }
    for (size_t rest = bytes.size() % 3; rest != 0 && rest < 3; ++rest) text[text.size() - (3 - rest)] = '=';
    return text;
}

// rsvg reads no WebP, so rendered pictures are put in as PNG.
std::string WithRenderedPictures(const Workshop& workshop, std::string_view svg) {
    constexpr std::string_view mark = "\"emoji:";
    std::string text;
    for (;;) {
        size_t at = svg.find(mark);
        text += svg.substr(0, at);
        if (at == svg.npos) return text;
        size_t end = svg.find('"', at + 1);
        std::string_view code = svg.substr(at + mark.size(), end - at - mark.size());
        std::string webp = Workshop::Read(workshop.packages / EmojiPackage / fmt::format("assets/{}.webp", code));
        int width, height;
        uint8_t* pixels = WebPDecodeRGBA(reinterpret_cast<const uint8_t*>(webp.data()), webp.size(), &width, &height);
        if (!pixels) throw BuildError(fmt::format("the picture {} can't be read", code));
        text += "\"data:image/png;base64," + Base64(ToPng(pixels, width, height)) + '"';
        WebPFree(pixels);
        svg.remove_prefix(end + 1);
    }
}

std::string Svg(const Picture& picture) {
    const Sides& margin = picture.margin;
    float width = picture.width + margin.left + margin.right, height = picture.height + margin.top + margin.bottom;
    return fmt::format(
        R"(<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="{}" height="{}" )"
        R"(viewBox="{} {} {} {}">{}</svg>)",
        std::lround(width * picture.scale), std::lround(height * picture.scale), -margin.left, -margin.top, width,
        height, picture.svg);
}

std::string DrawPng(const Workshop& workshop, const Picture& picture) {
    std::string svg = Svg(picture);
    return workshop.Made(std::string(Recipe) + svg, [&] {
        try {
            return workshop.Run({"rsvg-convert", "--unlimited", "-o", "OUTPUT", "INPUT"},
                                WithRenderedPictures(workshop, svg), ".png");
        } catch (const BuildError& error) {
            throw BuildError(fmt::format("picture '{}': {}", picture.name, error.what()));
        }
    });
}

struct Sprite {
    const Picture* picture;
    Pixels pixels;
    int x = 0, y = 0;
};

std::string ListLine(const Sprite& sprite) {
    const Picture& picture = *sprite.picture;
    std::string line = fmt::format("{} {{Rect={} {} {} {}", picture.name, sprite.x, sprite.y, sprite.pixels.width,
                                   sprite.pixels.height);
    if (picture.tile) line += fmt::format("; Size={} {}", sprite.pixels.width, sprite.pixels.height);
    auto [left, top, right, bottom] = picture.margin;
    if (left + top + right + bottom > 0) {
        auto pixels = [&](float length) { return std::lround(length * picture.scale); };
        line += fmt::format("; Margin={} {} {} {}", pixels(left), pixels(bottom), pixels(right), pixels(top));
    }
    return line + "}\n";
}

// One picture in a texture of its own.
void AddSingle(const Workshop& workshop, const Sprite& sprite, int quality, std::vector<PictureFile>& files) {
    std::string list = (sprite.picture->tile ? "{wrap}\n" : "") + ListLine(sprite);
    std::string recipe = fmt::format("{}webp {} {}", Recipe, quality, Svg(*sprite.picture));
    files.push_back({sprite.picture->name + ".sprites", list});
    files.push_back(
        {sprite.picture->name + ".webp", workshop.Made(recipe, [&] { return ToWebp(sprite.pixels, quality); })});
}

constexpr int PageSize = 1024, Gap = 4;  // a layer of the pages that the game draws from

// Puts the sprites on shelves from the first page on and returns how many pages there are.
std::vector<std::vector<Sprite*>> Arrange(std::vector<Sprite>& sprites) {
    std::vector<Sprite*> order;
    for (Sprite& sprite : sprites) order.push_back(&sprite);
    std::ranges::sort(order, {}, [](Sprite* sprite) { return std::pair(-sprite->pixels.height, sprite); });
    std::vector<std::vector<Sprite*>> pages(1);
    int x = Gap, y = Gap, shelf = 0;
    for (Sprite* sprite : order) {
        int width = sprite->pixels.width + Gap, height = sprite->pixels.height + Gap;
        if (x + width > PageSize) x = Gap, y += shelf, shelf = 0;
        if (y + height > PageSize) pages.emplace_back(), x = Gap, y = Gap, shelf = 0;
        sprite->x = x;
        sprite->y = y;
        x += width;
        shelf = std::max(shelf, height);
        pages.back().push_back(sprite);
    }
    return pages;
}

// With its outermost pixels repeated around it, so that a stretched edge doesn't fade into the gap.
void Copy(const Sprite& sprite, Pixels& page) {
    const Pixels& from = sprite.pixels;
    for (int y = -Gap / 2; y < from.height + Gap / 2; ++y) {
        const uint32_t* row = from.Row(std::clamp(y, 0, from.height - 1));
        uint32_t* to = page.Row(sprite.y + y) + sprite.x;
        for (int x = -Gap / 2; x < from.width + Gap / 2; ++x) to[x] = row[std::clamp(x, 0, from.width - 1)];
    }
}

void AddPages(const Workshop& workshop, const PictureGroup& group, std::vector<Sprite>& sprites,
              std::vector<PictureFile>& files) {
    if (sprites.empty()) return;
    std::vector<std::vector<Sprite*>> pages = Arrange(sprites);
    for (size_t i = 0; i < pages.size(); ++i) {
        std::string list, recipe = fmt::format("{}page {}\n", Recipe, group.quality);
        Pixels page;
        for (Sprite* sprite : pages[i]) {
            list += ListLine(*sprite);
            recipe += ListLine(*sprite) + Svg(*sprite->picture);
            page.width = std::max(page.width, sprite->x + sprite->pixels.width + Gap);
            page.height = std::max(page.height, sprite->y + sprite->pixels.height + Gap);
        }
        std::string name = fmt::format("page_{}", i + 1);
        files.push_back({name + ".sprites", list});
        files.push_back({name + ".webp", workshop.Made(recipe, [&] {
                             page.colors.resize(size_t(page.width) * page.height);
                             for (Sprite* sprite : pages[i]) Copy(*sprite, page);
                             return ToWebp(page, group.quality);
                         })});
    }
}

}  // namespace

std::vector<PictureFile> DrawPictures(const Workshop& workshop, const PictureGroup& group) {
    std::vector<Sprite> sprites(group.pictures.size());
    ForAll(sprites.size(),
           [&](size_t i) { sprites[i] = {&group.pictures[i], FromPng(DrawPng(workshop, group.pictures[i]))}; });
    std::vector<std::vector<PictureFile>> singles(sprites.size());
    std::vector<Sprite> together;
    ForAll(sprites.size(), [&](size_t i) {
        bool alone = group.single || sprites[i].picture->tile || sprites[i].pixels.height > PageSize / 2;
        if (alone) AddSingle(workshop, sprites[i], group.quality, singles[i]);
    });
    std::vector<PictureFile> files;
    for (size_t i = 0; i < sprites.size(); ++i) {
        if (singles[i].empty()) together.push_back(std::move(sprites[i]));
        for (PictureFile& file : singles[i]) files.push_back(std::move(file));
    }
    AddPages(workshop, group, together, files);
    return files;
}

void WritePictures(const Workshop& workshop, const std::vector<PictureGroup>& groups,
                   const std::filesystem::path& folder) {
    for (const PictureGroup& group : groups) {
        ForAll(group.pictures.size(), [&](size_t i) {
            const Picture& picture = group.pictures[i];
            files::Write(folder / group.name / (picture.name + ".png"), DrawPng(workshop, picture)).value();
        });
    }
}

std::string BordersOf(const PictureGroup& group) {
    nlohmann::ordered_json borders;
    for (const Picture& picture : group.pictures) {
        auto [left, top, right, bottom] = picture.corners;
        if (left + top + right + bottom == 0) continue;
        auto pixels = [&](float corner, float margin) { return std::lround((corner + margin) * picture.scale); };
        borders[picture.name][std::to_string(PixelsPerUnit)] = {{"x", pixels(left, picture.margin.left)},
                                                                {"y", pixels(bottom, picture.margin.bottom)},
                                                                {"z", pixels(right, picture.margin.right)},
                                                                {"w", pixels(top, picture.margin.top)}};
    }
    return borders.empty() ? "" : borders.dump();
}
