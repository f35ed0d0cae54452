/*
 * Compresses pictures with Theora and wraps the packets in Ogg pages, which collect in a string.
 * The constructor writes the headers, Add converts and encodes one picture at a time, and Take
 * hands over the string. Pictures must therefore come in order, with isLast set for the final one
 * before Take is called.
 */
#include "tools/content/film_encoder.h"

#include <theora/theoraenc.h>

#include "tools/content/workshop.h"

namespace {

// Higher is better and larger. Films are kept under a key without this value, so Recipe in
// films.cpp must be increased along with it.
constexpr int quality = 30;  // of 63

// Theora needs frame sides that are multiples of 16: 1080 becomes 1095 / 16 * 16 = 1088, and 720
// stays.
int Rounded(int side) { return (side + 15) / 16 * 16; }

struct Plane {
    int width, height;
    std::vector<uint8_t> data;
    Plane(int width, int height) : width(width), height(height), data(static_cast<size_t>(width) * height) {}
};

}  // namespace

struct FilmEncoder::Encoder {
    th_enc_ctx* theora = nullptr;
    ogg_stream_state stream{};
    Plane light, blue, red;

    Encoder(int width, int height, int rate)
        : light(Rounded(width), Rounded(height)), blue(light.width / 2, light.height / 2), red(blue) {
        th_info info;
        th_info_init(&info);
        // The frame includes the padding, while the picture size tells players which part to show:
        // 1080 of 1088 rows, for example.
        info.frame_width = static_cast<ogg_uint32_t>(light.width);
        info.frame_height = static_cast<ogg_uint32_t>(light.height);
        info.pic_width = static_cast<ogg_uint32_t>(width);
        info.pic_height = static_cast<ogg_uint32_t>(height);
        info.fps_numerator = static_cast<ogg_uint32_t>(rate);
        info.fps_denominator = 1;
        info.aspect_numerator = info.aspect_denominator = 1;
        info.pixel_fmt = TH_PF_420;
        info.quality = quality;
        // The lower 6 bits of a frame's position count the frames since the last keyframe, so
        // keyframes are at most 64 frames apart.
        info.keyframe_granule_shift = 6;
        theora = th_encode_alloc(&info);
        th_info_clear(&info);
        if (!theora) throw BuildError(fmt::format("Theora can't encode a film of {} x {} pixels", width, height));
        // Ogg streams usually get a random serial number. A fixed one keeps the output the same
        // for the same pictures.
        ogg_stream_init(&stream, 1);
    }
    ~Encoder() {
        ogg_stream_clear(&stream);
        th_encode_free(theora);
    }
    Encoder(const Encoder&) = delete;
};

FilmEncoder::FilmEncoder(int width, int height, int picturesPerSecond)
    : encoder_(std::make_unique<Encoder>(width, height, picturesPerSecond)) {
    th_comment comment;
    th_comment_init(&comment);
    ogg_packet packet;
    while (th_encode_flushheader(encoder_->theora, &comment, &packet) > 0) {
        ogg_stream_packetin(&encoder_->stream, &packet);
        if (file_.empty()) WritePages(true);  // the first header needs a page of its own
    }
    th_comment_clear(&comment);
    // The frames must begin on a new page, after all headers.
    WritePages(true);
}
// Defined here because the unique_ptr can only delete an Encoder where that type is complete.
FilmEncoder::~FilmEncoder() = default;

void FilmEncoder::WritePages(bool isEnd) {
    ogg_page page;
    // A flush writes out even a partly filled page; pageout waits until enough data has gathered.
    // The page points into the stream's memory, so it is copied before the next call.
    while ((isEnd ? ogg_stream_flush(&encoder_->stream, &page) : ogg_stream_pageout(&encoder_->stream, &page)) != 0) {
        file_.append(reinterpret_cast<const char*>(page.header), static_cast<size_t>(page.header_len));
        file_.append(reinterpret_cast<const char*>(page.body), static_cast<size_t>(page.body_len));
    }
}

// Converts to ITU-R BT.601, in fixed point with 8 bits. Four pixels share one pair of chroma values.
void FilmEncoder::Add(const gfx::Pixels& picture, bool isLast) {
    Encoder& e = *encoder_;
    const auto at = [&](int x, int y) {
        // Repeats the last column and row in the padding.
        return picture.At(std::min(x, picture.width - 1), std::min(y, picture.height - 1));
    };
    const auto part = [](uint32_t pixel, int shift) { return static_cast<int>(pixel >> shift & 255); };
    for (int y = 0; y < e.light.height; ++y) {
        for (int x = 0; x < e.light.width; ++x) {
            const uint32_t one = at(x, y);
            // Red is in the lowest byte. White gives (220 * 255 + 128) >> 8 = 219, plus 16 is 235;
            // black gives 16.
            const int value = 66 * part(one, 0) + 129 * part(one, 8) + 25 * part(one, 16) + 128;
            e.light.data[static_cast<size_t>(y) * e.light.width + x] = static_cast<uint8_t>((value >> 8) + 16);
        }
    }
    for (int y = 0; y < e.blue.height; ++y) {
        for (int x = 0; x < e.blue.width; ++x) {
            int r = 0, g = 0, b = 0;
            for (int i = 0; i < 4; ++i) {
                const uint32_t one = at(2 * x + i % 2, 2 * y + i / 2);
                r += part(one, 0), g += part(one, 8), b += part(one, 16);
            }
            const size_t place = static_cast<size_t>(y) * e.blue.width + x;
            // The sums cover four pixels, so the shift is 10 instead of 8, and 512 rounds. Pure
            // blue gives (112 * 1020 + 512) >> 10 = 112, plus 128 is 240.
            e.blue.data[place] = static_cast<uint8_t>(((-38 * r - 74 * g + 112 * b + 512) >> 10) + 128);
            e.red.data[place] = static_cast<uint8_t>(((112 * r - 94 * g - 18 * b + 512) >> 10) + 128);
        }
    }
    th_ycbcr_buffer planes;
    size_t i = 0;
    for (Plane* plane : {&e.light, &e.blue, &e.red})
        planes[i++] = {plane->width, plane->height, plane->width, plane->data.data()};
    if (th_encode_ycbcr_in(e.theora, planes) != 0) throw BuildError("Theora can't encode a frame of the film");
    ogg_packet packet;
    while (th_encode_packetout(e.theora, isLast, &packet) > 0) ogg_stream_packetin(&e.stream, &packet);
    WritePages(isLast);
}

// Before the last picture has been added, some of the video may still be in the stream and would
// be absent here.
std::string FilmEncoder::Take() { return std::move(file_); }
