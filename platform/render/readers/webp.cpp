#include <webp/decode.h>

#include "platform/render/readers/readers.h"

namespace pond::gfx {

Reading ReadWebp(File file) {
    WebPDecoderConfig config;
    WebPInitDecoderConfig(&config);
    auto* bytes = reinterpret_cast<const uint8_t*>(file.data());
    if (WebPGetFeatures(bytes, file.size(), &config.input) != VP8_STATUS_OK)
        return std::unexpected("not a valid WebP picture");
    if (IsTooLarge(config.input.width, config.input.height)) return std::unexpected(TooLarge);
    Pixels pixels(config.input.width, config.input.height);
    config.output.colorspace = MODE_rgbA;
    config.output.is_external_memory = 1;
    config.output.u.RGBA = {reinterpret_cast<uint8_t*>(pixels.data.data()), pixels.width * 4, pixels.data.size() * 4};
    if (WebPDecode(bytes, file.size(), &config) != VP8_STATUS_OK) return std::unexpected("the WebP picture is damaged");
    return pixels;
}

}  // namespace pond::gfx
