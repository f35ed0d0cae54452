/*
 * Decodes a Theora film held in memory and converts its current picture to 32-bit pixels. Data
 * goes from the file through ReadPage(), which finds Ogg pages, and ReadPacket(), which takes the
 * packets of one stream from them, to the Theora decoder. Open() reads the headers and the first
 * picture that can be decoded. After that, Advance() repeats FindNext() and DecodeNext() until the
 * next picture lies in the future. FindNext() may leave a packet waiting in the decoder, marked by
 * hasNext_, and no other packet may be read before that one is decoded.
 */
#include "platform/video/film.h"

#include <fmt/format.h>
#include <theora/theoradec.h>

#include <algorithm>
#include <cstring>
#include <utility>

#include "platform/audio/ogg.h"
#include "platform/render/readers/readers.h"

namespace pond::video {
namespace {

// Applies to the coded frame, including the half that holds the opacity, so an HRGB film shows at
// most 1024 pixels across.
constexpr uint32_t largestSide = 2048;
constexpr double maxFrameSeconds = 10;

// Turns a value in 1/65536 into a byte. The sums for a colour can fall below 0 or exceed 255,
// hence the clamp.
uint32_t Limited(int value) { return static_cast<uint32_t>(std::clamp(value >> 16, 0, 255)); }

}  // namespace

// Owns the memory that libogg and libtheora allocate, so it must not be copied. The pointers and
// the stream are freed only if they were set up, as reading can fail at any header.
struct Film::Decoder {
    ogg_sync_state pages{};
    ogg_stream_state stream{};
    ogg_packet packet{};
    th_info info{};
    th_comment comment{};
    th_setup_info* setup = nullptr;
    th_dec_ctx* theora = nullptr;
    size_t read = 0;  // bytes of the file
    bool hasStream = false;

    Decoder() {
        ogg_sync_init(&pages);
        th_info_init(&info);
        th_comment_init(&comment);
    }
    ~Decoder() {
        if (theora) th_decode_free(theora);
        if (setup) th_setup_free(setup);
        if (hasStream) ogg_stream_clear(&stream);
        th_comment_clear(&comment);
        th_info_clear(&info);
        ogg_sync_clear(&pages);
    }
    Decoder(const Decoder&) = delete;

    // Feeds the file to libogg in parts until a whole page comes out: 20000 bytes go in as 8192,
    // 8192 and 3616. The page points into libogg's buffer and is valid only until the next call.
    bool ReadPage(std::string_view file, ogg_page& page) {
        constexpr size_t part = 8192;
        while (ogg_sync_pageout(&pages, &page) != 1) {  // damaged data is skipped
            const size_t size = std::min(part, file.size() - read);
            char* room = size == 0 ? nullptr : ogg_sync_buffer(&pages, static_cast<long>(size));
            if (!room) return false;
            std::memcpy(room, &file[read], size);
            ogg_sync_wrote(&pages, static_cast<long>(size));
            read += size;
        }
        return true;
    }
};

Film::Film(Bytes ogg, RenderType type) : ogg_(std::move(ogg)), type_(type), decoder_(std::make_unique<Decoder>()) {}
// Defined here because the unique_ptr can only delete a Decoder where that type is complete.
Film::~Film() = default;

std::expected<std::unique_ptr<Film>, std::string> Film::Open(Bytes ogg, RenderType type) {
    if (!ogg || ogg->empty()) return std::unexpected("the file is empty");
    std::unique_ptr<Film> film(new Film(std::move(ogg), type));
    if (std::string wrong = film->ReadHeaders(); !wrong.empty()) return std::unexpected(std::move(wrong));
    film->hasNext_ = true;  // its packet came after the headers
    // Skips damaged pictures at the start. If none can be decoded, frame_ is still -1 afterwards.
    while (film->FindNext() && !film->DecodeNext()) {
    }
    if (film->frame_ < 0) return std::unexpected("the film contains no picture");
    film->TakePicture();
    return film;
}

std::string Film::ReadHeaders() {
    Decoder& d = *decoder_;
    while (ReadPacket()) {
        // The result is positive for a header, 0 for the first packet of a picture and negative
        // for an error. That first packet stays in d.packet, which is why Open() sets hasNext_
        // itself.
        const int kind = th_decode_headerin(&d.info, &d.comment, &d.setup, &d.packet);
        if (kind < 0) return "not a Theora film, or its headers are damaged";
        if (kind > 0) continue;
        // This is the first packet of a picture, which is decoded next.
        const uint32_t width = d.info.pic_width / (type_ == RenderType::HRGB ? 2 : 1),
                       height = d.info.pic_height / (type_ == RenderType::VRGB ? 2 : 1);
        if (width == 0 || height == 0) return "the size of its pictures is 0";
        // Must come before th_decode_alloc(), which reserves memory for frames of this size.
        if (d.info.frame_width > largestSide || d.info.frame_height > largestSide)
            return fmt::format("its pictures are too large: {} x {}", d.info.frame_width, d.info.frame_height);
        // 25 pictures a second give 0.04. A numerator of 0 is taken as 1 to avoid dividing by it;
        // a denominator of 0 gives 0, which is rejected below. Frames() relies on a positive
        // value.
        frameSeconds_ = static_cast<double>(d.info.fps_denominator) / std::max(d.info.fps_numerator, 1u);
        if (frameSeconds_ <= 0 || frameSeconds_ > maxFrameSeconds) return "its frame rate is invalid";
        d.theora = th_decode_alloc(&d.info, d.setup);
        if (!d.theora) return "its decoder settings are damaged";
        picture_ = gfx::Pixels(static_cast<int>(width), static_cast<int>(height));
        const ogg_int64_t last = audio::LastPositionInOgg(*ogg_, static_cast<uint32_t>(d.stream.serialno));
        const double seconds = last < 0 ? 0 : th_granule_time(d.theora, last);
        // A damaged file can claim any length, so it is limited to one picture per byte: 1000
        // bytes at 0.04 s allow 40 s at most. The lower bound makes Frames() at least 1. Open()
        // refuses empty files, so the bounds are in order.
        seconds_ = std::clamp(seconds, frameSeconds_, static_cast<double>(ogg_->size()) * frameSeconds_);
        return {};
    }
    return "the film ends before its first picture";
}

// Reads the next packet of the film's own stream, which is the first one that begins with Theora.
bool Film::ReadPacket() {
    Decoder& d = *decoder_;
    // hasStream is tested first, as there is no stream to ask for a packet until the first page of
    // a Theora stream was found.
    while (!d.hasStream || ogg_stream_packetout(&d.stream, &d.packet) != 1) {
        ogg_page page;
        if (!d.ReadPage(*ogg_, page)) return false;
        if (!d.hasStream) {
            constexpr std::string_view mark = "\x80theora";
            const std::string_view body(reinterpret_cast<const char*>(page.body), static_cast<size_t>(page.body_len));
            if (!ogg_page_bos(&page) || !body.starts_with(mark)) continue;
            d.hasStream = ogg_stream_init(&d.stream, ogg_page_serialno(&page)) == 0;
        }
        ogg_stream_pagein(&d.stream, &page);  // refuses pages of other streams
    }
    return true;
}

// Reads the next picture and its number, without decoding it yet. Films may leave out repetitions of a picture.
bool Film::FindNext() {
    // Repeated calls return the same waiting picture until DecodeNext() takes it.
    if (hasNext_ || isAtEnd_) return hasNext_;
    if (!ReadPacket()) {
        isAtEnd_ = true;
        return false;
    }
    // The number is only stored in some packets; otherwise the picture follows the previous one.
    const ogg_int64_t position = decoder_->packet.granulepos;
    const ogg_int64_t number = position < 0 ? 0 : th_granule_frame(decoder_->theora, position);
    // Numbers must grow, whatever the file says. With frame_ 4 and 10 frames, a missing number
    // gives 5, 7 stays 7, and 50 becomes 9.
    next_ = static_cast<int>(std::clamp<ogg_int64_t>(number, frame_ + 1, std::max(frame_ + 1, Frames() - 1)));
    return hasNext_ = true;
}

// Returns false for a damaged picture, which is skipped.
bool Film::DecodeNext() {
    hasNext_ = false;
    const int result = th_decode_packetin(decoder_->theora, &decoder_->packet, nullptr);
    // TH_DUPFRAME stands for a repetition of the previous picture. It counts as decoded and gets
    // its own number.
    if (result != 0 && result != TH_DUPFRAME) return false;
    frame_ = next_;
    return true;
}

// Decodes each picture that is due, since Theora pictures can build on earlier ones, but converts
// only the last. At 0.04 s per picture, Advance(0.1) from picture 0 decodes 1 and 2, while 3, due
// at 0.12 s, waits for a later call.
bool Film::Advance(double seconds) {
    const int before = frame_;
    while (FindNext() && next_ * frameSeconds_ <= seconds) DecodeNext();
    if (frame_ == before) return false;
    TakePicture();
    return true;
}

void Film::TakePicture() {
    th_ycbcr_buffer planes;
    // On failure the previous picture stays.
    if (th_decode_ycbcr_out(decoder_->theora, planes) != 0) return;
    const th_info& info = decoder_->info;
    // Video levels run from 16 to 235: 16 becomes 0 and 235 becomes 255. The 32768 is one half,
    // for rounding.
    const auto brightness = [](uint8_t light) { return 76309 * (light - 16) + 32768; };
    // Colour planes have half the width except in 4:4:4, and half the height only in 4:2:0, where
    // rows 6 and 7 share colour row 3.
    const int acrossShift = info.pixel_fmt == TH_PF_444 ? 0 : 1, downShift = info.pixel_fmt == TH_PF_420 ? 1 : 0;
    const bool isClear = type_ != RenderType::XRGB;
    const ptrdiff_t right = type_ == RenderType::HRGB ? picture_.width : 0,
                    below = type_ == RenderType::VRGB ? picture_.height : 0;  // distance of the other half
    for (int y = 0; y < picture_.height; ++y) {
        const int row = y + static_cast<int>(info.pic_y), colorRow = row >> downShift;
        const uint8_t* light = planes[0].data + static_cast<ptrdiff_t>(row) * planes[0].stride;
        const uint8_t* blue = planes[1].data + static_cast<ptrdiff_t>(colorRow) * planes[1].stride;
        const uint8_t* red = planes[2].data + static_cast<ptrdiff_t>(colorRow) * planes[2].stride;
        // Opacity is the brightness at the same place in the other half. In an HRGB film 640
        // pixels wide, the pixel at x = 10 takes it from x = 650.
        const uint8_t* opacity = light + right + below * planes[0].stride;
        uint32_t* out = &picture_.At(0, y);
        for (int x = 0; x < picture_.width; ++x) {
            const int column = x + static_cast<int>(info.pic_x), color = column >> acrossShift;
            // ITU-R BT.601, in 1/65536
            const int l = brightness(light[column]), b = blue[color] - 128, r = red[color] - 128;
            const uint32_t alpha = isClear ? Limited(brightness(opacity[column])) : 255;
            // Red goes into the lowest byte, followed by green, blue and opacity.
            out[x] = gfx::Premultiplied(Limited(l + 104597 * r) | Limited(l - 25675 * b - 53279 * r) << 8 |
                                        Limited(l + 132201 * b) << 16 | alpha << 24);
        }
    }
}

}  // namespace pond::video
