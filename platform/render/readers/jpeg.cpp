/*
 * Decodes a JPEG file with libjpeg straight into RGBA pixels. Errors in the library jump back into
 * ReadAll, which then returns false, and ReadJpeg turns that into a message. The decompressor, the
 * error state and the pixels belong to ReadJpeg, so they outlive the jump and are cleaned up on
 * every path.
 */
#include <csetjmp>
#include <cstdio>

#include <jerror.h>
#include <jpeglib.h>

#include "platform/render/readers/readers.h"

namespace pond::gfx {
namespace {

struct JpegError {
    jpeg_error_mgr manager;
    std::jmp_buf back;
    const char* text = "the JPEG picture is damaged";
};

// Must not have local objects with destructors, since libjpeg leaves by longjmp.
bool ReadAll(jpeg_decompress_struct& reader, JpegError& error, File file, Pixels& pixels) {
    if (setjmp(error.back)) return false;
    jpeg_create_decompress(&reader);
    jpeg_mem_src(&reader, reinterpret_cast<const unsigned char*>(file.data()), file.size());
    jpeg_read_header(&reader, TRUE);
    // Tested before the pixels are allocated, since the header alone decides how much memory they
    // take.
    if (IsTooLarge(reader.image_width, reader.image_height)) {
        error.text = TooLarge;
        return false;
    }
    // This format sets the fourth byte to 255, so the pixels are opaque and need no
    // premultiplying.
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

}  // namespace

Reading ReadJpeg(File file) {
    jpeg_decompress_struct reader{};
    JpegError error;
    reader.err = jpeg_std_error(&error.manager);
    error.manager.error_exit = [](j_common_ptr common) {
        // The cast works because `manager` is the first member of JpegError.
        std::longjmp(reinterpret_cast<JpegError*>(common->err)->back, 1);
    };
    // libjpeg only warns of a file that ends early.
    error.manager.emit_message = [](j_common_ptr common, int) {
        // Other warnings and traces are dropped.
        if (common->err->msg_code == JWRN_JPEG_EOF) common->err->error_exit(common);
    };
    Pixels pixels;
    bool good = ReadAll(reader, error, file, pixels);
    jpeg_destroy_decompress(&reader);
    if (!good) return std::unexpected(error.text);
    return pixels;
}

}  // namespace pond::gfx
