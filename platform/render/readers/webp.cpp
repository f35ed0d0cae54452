/*
 * Decodes a WebP picture straight into the memory of a Pixels object, with premultiplied alpha.
 * The header is read first, because its size decides whether the picture is refused and how much
 * memory the decoder gets.
 */
#include <fmt/format.h>
#include <webp/decode.h>

#include "platform/render/readers/readers.h"

namespace pond::gfx {

static const char* NameOf(VP8StatusCode status) {
    // The status is the index, so the order must follow the values of VP8StatusCode, from 0 to 7.
    constexpr const char* names[] = {"VP8_STATUS_OK",
                                     "VP8_STATUS_OUT_OF_MEMORY",
                                     "VP8_STATUS_INVALID_PARAM",
                                     "VP8_STATUS_BITSTREAM_ERROR",
                                     "VP8_STATUS_UNSUPPORTED_FEATURE",
                                     "VP8_STATUS_SUSPENDED",
                                     "VP8_STATUS_USER_ABORT",
                                     "VP8_STATUS_NOT_ENOUGH_DATA"};
    return names[status];
}

Reading ReadWebp(File file) {
    WebPDecoderConfig config;
    WebPInitDecoderConfig(&config);
    auto* bytes = reinterpret_cast<const uint8_t*>(file.data());
    if (WebPGetFeatures(bytes, file.size(), &config.input) != VP8_STATUS_OK)
        return std::unexpected("Invalid WebP header detected");
    if (IsTooLarge(config.input.width, config.input.height)) return std::unexpected(TooLarge);
    Pixels pixels(config.input.width, config.input.height);
    config.output.colorspace = MODE_rgbA;
    // With external memory, libwebp allocates no output buffer, so none has to be freed. The
    // stride is in bytes: 400 for a width of 100.
    config.output.is_external_memory = 1;
    config.output.u.RGBA = {reinterpret_cast<uint8_t*>(pixels.data.data()), pixels.width * 4, pixels.data.size() * 4};
    if (const VP8StatusCode status = WebPDecode(bytes, file.size(), &config); status != VP8_STATUS_OK)
        return std::unexpected(fmt::format("Failed WebPDecode with error {}.", NameOf(status)));
    return pixels;
}

}  // namespace pond::gfx
