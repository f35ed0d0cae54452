/*
 * Renders the described pictures: Svg wraps a drawing in a document, Draw rasterises it with
 * librsvg and cairo, and ToWebp or ToPng encodes the pixels. DrawPictures makes the packs' sprite
 * lists and textures, WritePictures the previews. BordersOf and LayoutOf only compute text and
 * draw nothing. Texture, sprite rectangle and SVG document take their dimensions from Size, so
 * that they agree to the pixel.
 */
#include <fmt/format.h>
#include <librsvg/rsvg.h>
#include <png.h>
#include <webp/decode.h>
#include <webp/encode.h>

#include <nlohmann/json.hpp>

#include <algorithm>
#include <cmath>
#include <memory>
#include <utility>

#include "platform/files/files.h"
#include "tools/content/pictures.h"

using namespace pond;

namespace {

// Increase when changes in this file affect the result.
constexpr std::string_view recipeVersion = "pictures 1\n";

// Recipes contain emoji only by their code, so another package here needs a new recipeVersion as
// well.
constexpr std::string_view emojiPackage = "@lobehub/fluent-emoji-3d@1.1.0";

// Rows from top to bottom without gaps. After Draw, red is in the lowest byte of a colour and
// alpha in the highest, which on little-endian machines is the order R, G, B, A in memory that
// both encoders read.
struct Pixels {
    int width = 0, height = 0;
    std::vector<uint32_t> colors;  // without premultiplied alpha
};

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
    if (!WebPConfigInit(&config) || !WebPPictureInit(&picture))
        throw BuildError("the installed libwebp doesn't match its headers");
    if (quality == 100) {
        WebPConfigLosslessPreset(&config, 4);
    } else {
        config.quality = float(quality);
        config.method = 5;
        config.use_sharp_yuv = 1;
    }
    WebPMemoryWriter writer;
    WebPMemoryWriterInit(&writer);
    // Has to be set before the import, which would otherwise convert to YUV at once: lossless
    // needs the exact colours, and the sharp conversion starts from ARGB.
    picture.use_argb = 1;
    picture.width = pixels.width;
    picture.height = pixels.height;
    picture.writer = WebPMemoryWrite;
    picture.custom_ptr = &writer;
    bool done =
        WebPPictureImportRGBA(&picture, reinterpret_cast<const uint8_t*>(pixels.colors.data()), pixels.width * 4) &&
        WebPEncode(&config, &picture);
    // Copied and freed before the check, so that the exception doesn't skip the cleanup.
    std::string bytes(reinterpret_cast<char*>(writer.mem), writer.size);
    WebPPictureFree(&picture);
    WebPMemoryWriterClear(&writer);
    if (!done)
        throw BuildError(fmt::format("libwebp can't encode a picture of {} x {} pixels", pixels.width, pixels.height));
    return bytes;
}

// Turns three bytes into four digits of 6 bits. Missing bytes at the end count as zero, and the
// digits without data are then overwritten: "M" is 4D 00 00, which gives "TQAA" and then "TQ==".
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

// Embeds rendered pictures as PNG, since rsvg can't read WebP.
std::string WithRenderedPictures(const Workshop& workshop, std::string_view svg) {
    // Includes the opening quote, so only attribute values that begin with it are found. In
    // "emoji:1f33b" the code starts 7 characters after that quote.
    constexpr std::string_view mark = "\"emoji:";
    std::string text;
    for (;;) {
        size_t at = svg.find(mark);
        text += svg.substr(0, at);
        if (at == svg.npos) return text;
        size_t end = svg.find('"', at + 1);
        std::string_view code = svg.substr(at + mark.size(), end - at - mark.size());
        std::string webp = Workshop::Read(EmojiFile(workshop, code));
        int width, height;
        uint8_t* pixels = WebPDecodeRGBA(reinterpret_cast<const uint8_t*>(webp.data()), webp.size(), &width, &height);
        if (!pixels) throw BuildError(fmt::format("libwebp can't decode the emoji {}", code));
        text += "\"data:image/png;base64," + Base64(ToPng(pixels, width, height)) + '"';
        WebPFree(pixels);
        svg.remove_prefix(end + 1);
    }
}

// The size of a picture including its margin, in canvas units and pixels.
struct Size {
    explicit Size(const Picture& picture)
        : width(picture.width + picture.margin.left + picture.margin.right),
          height(picture.height + picture.margin.top + picture.margin.bottom),
          columns(std::lround(width * picture.scale)),
          rows(std::lround(height * picture.scale)) {}

    // Have to stay before columns and rows, which are computed from them: members are initialised
    // in the order of declaration.
    float width, height;
    long columns, rows;
};

// The viewBox starts at the negative margin, so drawings keep the upper left corner of their
// rectangle as origin. A picture of 100 x 100 units with margins of 10 at the sides and 5 above
// and below gets the viewBox "-10 -5 120 110" and, at scale 2, 240 x 220 pixels.
std::string Svg(const Picture& picture) {
    const Size size(picture);
    return fmt::format(
        R"(<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="{}" height="{}" )"
        R"(viewBox="{} {} {} {}">{}</svg>)",
        size.columns, size.rows, -picture.margin.left, -picture.margin.top, size.width, size.height, picture.svg);
}

template <class T>
using Held = std::unique_ptr<T, decltype([](T* object) { g_object_unref(object); })>;

Pixels Draw(const Workshop& workshop, const Picture& picture) {
    const std::string svg = WithRenderedPictures(workshop, Svg(picture));
    const Size size(picture);
    Pixels pixels{int(size.columns), int(size.rows), std::vector<uint32_t>(size_t(size.columns * size.rows))};
    // The stream reads from svg without copying it, so svg has to outlive it.
    const Held<GInputStream> bytes(g_memory_input_stream_new_from_data(svg.data(), gssize(svg.size()), nullptr));
    GError* error = nullptr;
    const Held<RsvgHandle> document(
        rsvg_handle_new_from_stream_sync(bytes.get(), nullptr, RSVG_HANDLE_FLAG_UNLIMITED, nullptr, &error));
    if (document) {
        rsvg_handle_set_dpi(document.get(), 96);
        // Cairo draws directly into the vector, whose memory must stay in place until the surface
        // is destroyed. Only then are the colours read.
        cairo_surface_t* surface =
            cairo_image_surface_create_for_data(reinterpret_cast<uint8_t*>(pixels.colors.data()), CAIRO_FORMAT_ARGB32,
                                                pixels.width, pixels.height, pixels.width * 4);
        cairo_t* canvas = cairo_create(surface);
        const RsvgRectangle whole{0, 0, double(pixels.width), double(pixels.height)};
        rsvg_handle_render_document(document.get(), canvas, &whole, &error);
        cairo_destroy(canvas);
        cairo_surface_destroy(surface);
    }
    if (error) throw BuildError(fmt::format("picture '{}': {}", picture.name, error->message));
    std::ranges::transform(pixels.colors, pixels.colors.begin(),
                           [](uint32_t color) {  // removes premultiplied alpha and swaps red and blue
        const uint32_t alpha = color >> 24;
        if (alpha == 0) return 0u;
        // Adding alpha / 2 rounds to the nearest value: 64 at alpha 128 becomes (64 * 255 + 64) /
        // 128 = 128. Alpha 0 has returned above, as it can't be divided by.
        const auto plain = [&](int bits) { return uint8_t(((color >> bits & 255) * 255 + alpha / 2) / alpha); };
        return alpha << 24 | uint32_t{plain(0)} << 16 | uint32_t{plain(8)} << 8 | plain(16);
    });
    return pixels;
}

std::string DrawPng(const Workshop& workshop, const Picture& picture) {
    const Pixels pixels = Draw(workshop, picture);
    return ToPng(reinterpret_cast<const uint8_t*>(pixels.colors.data()), pixels.width, pixels.height);
}

// Rect covers the whole texture with its margin, and Margin goes left, bottom, right, top. With
// 100 x 50 units, scale 2 and margins of 5 left, 4 top, 5 right and 8 bottom, the line is "mill
// {Rect=0 0 220 124; Margin=10 16 10 8}".
std::string ListLine(const Picture& picture) {
    const Size size(picture);
    std::string line = fmt::format("{} {{Rect=0 0 {} {}", picture.name, size.columns, size.rows);
    if (picture.tile) line += fmt::format("; Size={} {}", size.columns, size.rows);
    auto [left, top, right, bottom] = picture.margin;
    if (left + top + right + bottom > 0) {
        auto scaled = [&](float length) { return std::lround(length * picture.scale); };
        line += fmt::format("; Margin={} {} {} {}", scaled(left), scaled(bottom), scaled(right), scaled(top));
    }
    return line + "}\n";
}

// Returns the sprite list and the texture of a picture.
std::vector<PictureFile> Draw(const Workshop& workshop, const Picture& picture, int quality) {
    // The SVG states its size in pixels and its viewBox, so the recipe also covers scale and
    // margin.
    const std::string recipe = fmt::format("{}webp {} {}", recipeVersion, quality, Svg(picture));
    auto pack = [&] { return ToWebp(Draw(workshop, picture), quality); };
    return {{picture.name + ".sprites", (picture.tile ? "{wrap}\n" : "") + ListLine(picture)},
            {picture.name + ".webp", workshop.Made(recipe, pack)}};
}

}  // namespace

std::filesystem::path EmojiFile(const Workshop& workshop, std::string_view code) {
    return workshop.packages / emojiPackage / fmt::format("assets/{}.webp", code);
}

// Flattens the groups first, so that the threads share out the pictures of all groups at once.
// Each picture has its own slot in drawn, so no lock is needed, and collecting the slots
// afterwards keeps the order of the lists, whichever thread finishes first.
std::vector<std::vector<PictureFile>> DrawPictures(const Workshop& workshop, const std::vector<PictureGroup>& groups) {
    std::vector<std::pair<size_t, const Picture*>> all;
    for (size_t group = 0; group < groups.size(); ++group) {
        for (const Picture& picture : groups[group].pictures) all.emplace_back(group, &picture);
    }
    std::vector<std::vector<PictureFile>> drawn(all.size()), files(groups.size());
    ForAll(all.size(), [&](size_t i) {
        auto [group, picture] = all[i];
        drawn[i] = Draw(workshop, *picture, groups[group].quality);
    });
    for (size_t i = 0; i < all.size(); ++i) std::ranges::move(drawn[i], std::back_inserter(files[all[i].first]));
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
        // Corners are measured from the rectangle's edge, but the texture begins a margin further
        // out: a corner of 12 with a margin of 5 at scale 2 gives 34. The keys x, y, z, w hold
        // left, bottom, right, top.
        auto pixels = [&](float corner, float margin) { return std::lround((corner + margin) * picture.scale); };
        borders[picture.name][std::to_string(PixelsPerUnit)] = {{"x", pixels(left, picture.margin.left)},
                                                                {"y", pixels(bottom, picture.margin.bottom)},
                                                                {"z", pixels(right, picture.margin.right)},
                                                                {"w", pixels(top, picture.margin.top)}};
    }
    // The JSON value stays null until the first entry, and null counts as empty.
    return borders.empty() ? "" : borders.dump();
}

std::string LayoutOf(const PictureGroup& group) {
    std::string lines;
    for (const Picture& picture : group.pictures) {
        if (picture.middle.empty()) continue;
        // Uses PixelsPerUnit instead of the picture's scale, since this is a place on the screen,
        // not in the texture. A middle of -13, 274 becomes "Position=-26 548".
        const auto pixels = [](float units) { return std::lround(units * PixelsPerUnit); };
        lines +=
            fmt::format("{} {{Position={} {}}}\n", picture.name, pixels(picture.middle[0]), pixels(picture.middle[1]));
    }
    return lines;
}
