#include <png.h>

#include "platform/render/readers/readers.h"

namespace pond::gfx {

Reading ReadPng(File file) {
    // libpng mixes up the rows of interlaced pictures with 16 bits, and older versions write beyond the picture.
    constexpr size_t depth = 24, interlacing = 28;  // offsets in the file
    if (file.size() > interlacing && file[depth] == std::byte{16} && file[interlacing] != std::byte{0})
        return std::unexpected("a PNG picture with 16 bits can't be interlaced");
    png_image image{.version = PNG_IMAGE_VERSION};
    auto fail = [&] {
        std::string text = image.message;
        png_image_free(&image);
        return std::unexpected("the PNG picture is damaged: " + text);
    };
    if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) return fail();
    image.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;  // otherwise 16 bits are taken for linear colours
    if (IsTooLarge(image.width, image.height)) {
        png_image_free(&image);
        return std::unexpected(TooLarge);
    }
    image.format = PNG_FORMAT_RGBA;
    Pixels pixels(static_cast<int>(image.width), static_cast<int>(image.height));
    if (!png_image_finish_read(&image, nullptr, pixels.data.data(), 0, nullptr)) return fail();
    for (uint32_t& pixel : pixels.data) pixel = Premultiplied(pixel);
    return pixels;
}

}  // namespace pond::gfx
