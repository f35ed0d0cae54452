#include "platform/render/pixels.h"

#include <array>

#include <jerror.h>
#include <jpeglib.h>
#include <png.h>
#include <webp/decode.h>

#include <csetjmp>

#include "platform/base/log.h"
#include "platform/files/files.h"

namespace gfx {
namespace {

// 64 MB in memory. A damaged file may claim any size, and phones end a program that takes too much.
constexpr int64_t mostPixels = 4096 * 4096;
bool IsTooLarge(int64_t width, int64_t height) { return width * height > mostPixels; }
constexpr const char* tooLarge = "the picture is too large";

uint32_t Premultiplied(uint32_t pixel) {
    uint32_t alpha = pixel >> 24;
    if (alpha == 255) return pixel;
    uint32_t result = alpha << 24;
    for (int shift : {0, 8, 16}) result |= ((pixel >> shift & 255) * alpha + 127) / 255 << shift;
    return result;
}

std::expected<Pixels, std::string> DecodeWebp(std::span<const std::byte> file) {
    WebPDecoderConfig config;
    WebPInitDecoderConfig(&config);
    auto* bytes = reinterpret_cast<const uint8_t*>(file.data());
    if (WebPGetFeatures(bytes, file.size(), &config.input) != VP8_STATUS_OK)
        return std::unexpected("it is no WebP picture");
    if (IsTooLarge(config.input.width, config.input.height)) return std::unexpected(tooLarge);
    Pixels pixels(config.input.width, config.input.height);
    config.output.colorspace = MODE_rgbA;
    config.output.is_external_memory = 1;
    config.output.u.RGBA = {reinterpret_cast<uint8_t*>(pixels.data.data()), pixels.width * 4, pixels.data.size() * 4};
    if (WebPDecode(bytes, file.size(), &config) != VP8_STATUS_OK) return std::unexpected("the WebP picture is damaged");
    return pixels;
}

std::expected<Pixels, std::string> DecodePng(std::span<const std::byte> file) {
    png_image image{.version = PNG_IMAGE_VERSION};
    auto fail = [&] {
        std::string text = image.message;
        png_image_free(&image);
        return std::unexpected("the PNG picture is damaged: " + text);
    };
    if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) return fail();
    if (IsTooLarge(image.width, image.height)) {
        png_image_free(&image);
        return std::unexpected(tooLarge);
    }
    image.format = PNG_FORMAT_RGBA;
    Pixels pixels(static_cast<int>(image.width), static_cast<int>(image.height));
    if (!png_image_finish_read(&image, nullptr, pixels.data.data(), 0, nullptr)) return fail();
    for (uint32_t& pixel : pixels.data) pixel = Premultiplied(pixel);
    return pixels;
}

struct JpegError {
    jpeg_error_mgr manager;
    std::jmp_buf back;
    const char* text = "the JPEG picture is damaged";
};

// Plain data only: the library leaves by longjmp.
bool ReadJpeg(jpeg_decompress_struct& reader, JpegError& error, std::span<const std::byte> file, Pixels& pixels) {
    if (setjmp(error.back)) return false;
    jpeg_create_decompress(&reader);
    jpeg_mem_src(&reader, reinterpret_cast<const unsigned char*>(file.data()), file.size());
    jpeg_read_header(&reader, TRUE);
    if (IsTooLarge(reader.image_width, reader.image_height)) {
        error.text = tooLarge;
        return false;
    }
    reader.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&reader);
    pixels = Pixels(static_cast<int>(reader.output_width), static_cast<int>(reader.output_height));
    while (reader.output_scanline < reader.output_height) {
        auto* row = reinterpret_cast<JSAMPLE*>(&pixels.At(0, static_cast<int>(reader.output_scanline)));
        jpeg_read_scanlines(&reader, &row, 1);
    }
    jpeg_finish_decompress(&reader);
    return true;
}

std::expected<Pixels, std::string> DecodeJpeg(std::span<const std::byte> file) {
    jpeg_decompress_struct reader{};
    JpegError error;
    reader.err = jpeg_std_error(&error.manager);
    error.manager.error_exit = [](j_common_ptr common) {
        std::longjmp(reinterpret_cast<JpegError*>(common->err)->back, 1);
    };
    // To the library, a file that ends early is only worth a warning.
    error.manager.emit_message = [](j_common_ptr common, int) {
        if (common->err->msg_code == JWRN_JPEG_EOF) common->err->error_exit(common);
    };
    Pixels pixels;
    bool good = ReadJpeg(reader, error, file, pixels);
    jpeg_destroy_decompress(&reader);
    if (!good) return std::unexpected(error.text);
    return pixels;
}

}  // namespace

std::expected<Pixels, std::string> Decode(std::span<const std::byte> file) {
    std::string_view start(reinterpret_cast<const char*>(file.data()), std::min<size_t>(file.size(), 12));
    if (start.starts_with("\x89PNG")) return DecodePng(file);
    if (start.starts_with("\xff\xd8")) return DecodeJpeg(file);
    if (start.starts_with("RIFF") && start.ends_with("WEBP")) return DecodeWebp(file);
    return std::unexpected("it is no PNG, JPEG or WebP picture");
}

Pixels Halved(const Pixels& pixels) {
    Pixels half(std::max(1, pixels.width / 2), std::max(1, pixels.height / 2));
    for (int y = 0; y < half.height; ++y) {
        for (int x = 0; x < half.width; ++x) {
            int right = std::min(2 * x + 1, pixels.width - 1), below = std::min(2 * y + 1, pixels.height - 1);
            uint32_t four[] = {pixels.At(2 * x, 2 * y), pixels.At(right, 2 * y), pixels.At(2 * x, below),
                               pixels.At(right, below)};
            // Two channels at a time, with room for the sum of four bytes in each half.
            uint32_t even = 0x00020002, odd = 0x00020002;
            for (uint32_t pixel : four) {
                even += pixel & 0x00ff00ff;
                odd += pixel >> 8 & 0x00ff00ff;
            }
            half.At(x, y) = (even >> 2 & 0x00ff00ff) | (odd >> 2 & 0x00ff00ff) << 8;
        }
    }
    return half;
}

// Along the rows, and turned over: twice is both ways.
static Pixels SoftenedRows(const Pixels& pixels, int radius) {
    Pixels turned(pixels.height, pixels.width);
    const uint32_t count = 2 * static_cast<uint32_t>(radius) + 1;
    for (int y = 0; y < pixels.height; ++y) {
        std::array<uint32_t, 4> sums{};
        const auto add = [&](int x, uint32_t times) {
            const uint32_t pixel = pixels.At(std::clamp(x, 0, pixels.width - 1), y);
            for (size_t i = 0; i < 4; ++i) sums[i] += times * (pixel >> 8 * i & 255);
        };
        for (int x = -radius; x <= radius; ++x) add(x, 1);
        for (int x = 0; x < pixels.width; ++x) {
            uint32_t mean = 0;
            for (size_t i = 0; i < 4; ++i) mean |= (sums[i] + count / 2) / count << 8 * i;
            turned.At(y, x) = mean;
            add(x - radius, ~0u);  // it leaves
            add(x + radius + 1, 1);
        }
    }
    return turned;
}

Pixels Softened(Pixels pixels, int radius) {
    for (int times = 0; times < 3 * 2; ++times) pixels = SoftenedRows(pixels, radius);
    return pixels;
}

bool SavePng(const std::filesystem::path& path, const Pixels& pixels) {
    std::vector<uint32_t> plain = pixels.data;
    for (uint32_t& pixel : plain) {
        uint32_t alpha = pixel >> 24;
        if (alpha == 0 || alpha == 255) continue;
        uint32_t result = alpha << 24;
        for (int shift : {0, 8, 16}) result |= std::min(255u, (pixel >> shift & 255) * 255 / alpha) << shift;
        pixel = result;
    }
    png_image image{.version = PNG_IMAGE_VERSION};
    image.width = static_cast<png_uint_32>(pixels.width);
    image.height = static_cast<png_uint_32>(pixels.height);
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string file(size, '\0');
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, plain.data(), 0, nullptr)) {
        LogError(fmt::format("{} can't be made: {}", path.string(), image.message));
        return false;
    }
    auto written = files::Write(path, std::string_view(file).substr(0, size));
    if (!written) LogError(written.error().text);
    return written.has_value();
}

}  // namespace gfx
