/*
 * Measures and decodes Ogg Vorbis sounds held in memory. The duration comes from the sample rate
 * in the first header and the sample position in the last page of the same stream. The reader
 * gives vorbisfile callbacks that work on its own bytes and offset. A sound it can't play keeps
 * zero channels, at which reading and seeking do nothing.
 */
#include "platform/audio/ogg.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstdio>
#include <cstring>

namespace pond::audio {
namespace {

// Copies the bytes, since a field may be unaligned. A number that would reach past the end reads
// as 0.
template <class T>
T NumberAt(std::string_view bytes, size_t offset) {
    T number{};
    if (offset + sizeof(number) <= bytes.size()) std::memcpy(&number, &bytes[offset], sizeof(number));
    return number;
}

constexpr size_t streamOffset = 14;  // offset in a page's header
constexpr int maxChannels = 2, maxRate = 192'000;

}  // namespace

int64_t LastPositionInOgg(std::string_view ogg, uint32_t stream) {
    constexpr size_t header = 27;
    for (size_t page = ogg.size(); (page = ogg.rfind("OggS", page)) != ogg.npos; --page) {
        const auto position = NumberAt<int64_t>(ogg, page + 6);
        // In a header that is cut off, NumberAt could return 0, which would pass for a real
        // position.
        const bool isWhole = page + header <= ogg.size();
        // Position -1 marks a page on which no packet ends, so the search goes on to an earlier
        // one.
        if (isWhole && position >= 0 && NumberAt<uint32_t>(ogg, page + streamOffset) == stream) return position;
        // Decrementing 0 would wrap around to npos and restart the search at the end.
        if (page == 0) break;
    }
    return -1;
}

double SecondsOfOgg(std::string_view ogg) {
    constexpr std::string_view mark = "\x01vorbis";
    const size_t begin = ogg.starts_with("OggS") ? ogg.substr(0, 100).find(mark) : ogg.npos;
    if (begin == ogg.npos) return 0;
    // The mark takes 7 bytes and the version 4, so the channels are at 11 and the rate at 12.
    const auto channels = NumberAt<uint8_t>(ogg, begin + 11);
    const auto rate = NumberAt<int32_t>(ogg, begin + 12);
    if (channels < 1 || channels > maxChannels || rate < 1 || rate > maxRate) return 0;
    const int64_t last = LastPositionInOgg(ogg, NumberAt<uint32_t>(ogg, streamOffset));
    // Position 441000 at 44100 Hz gives 10 seconds. A missing position, -1, becomes 0.
    return std::max(0.0, static_cast<double>(last) / rate);
}

OggReader::OggReader(std::string_view ogg) : bytes_(ogg), file_(std::make_unique<OggVorbis_File>()) {
    ov_callbacks memory{
        .read_func = [](void* to, size_t size, size_t count, void* self) -> size_t {
        auto& reader = *static_cast<OggReader*>(self);
        count = std::min(count, (reader.bytes_.size() - reader.offset_) / size);
        std::memcpy(to, reader.bytes_.data() + reader.offset_, count * size);
        reader.offset_ += count * size;
        return count;
    },
        .seek_func =
            [](void* self, ogg_int64_t offset, int whence) {
        auto& reader = *static_cast<OggReader*>(self);
        auto size = static_cast<ogg_int64_t>(reader.bytes_.size());
        offset += whence == SEEK_CUR ? static_cast<ogg_int64_t>(reader.offset_) : whence == SEEK_END ? size : 0;
        if (offset < 0 || offset > size) return -1;
        reader.offset_ = static_cast<size_t>(offset);
        return 0;
    },
        .close_func = nullptr,
        .tell_func = [](void* self) { return static_cast<long>(static_cast<OggReader*>(self)->offset_); },
    };
    // vorbisfile keeps `this` for its callbacks, so the reader must stay at its address.
    isOpen_ = ov_open_callbacks(this, file_.get(), nullptr, 0, memory) == 0;
    if (!isOpen_) return;
    const vorbis_info& info = *ov_info(file_.get(), -1);
    // The file stays open until the destructor clears it, although nothing will be read from it.
    if (info.channels > maxChannels || info.rate < 1 || info.rate > maxRate) return;
    channels_ = info.channels;
    rate_ = static_cast<int>(info.rate);
}

OggReader::~OggReader() {
    if (isOpen_) ov_clear(file_.get());
}

int OggReader::Rate() const { return rate_; }

void OggReader::Seek(double seconds) {
    if (channels_ > 0) ov_time_seek(file_.get(), seconds);
}

size_t OggReader::Read(std::span<int16_t> stereo) {
    if (channels_ == 0) return 0;
    const bool isMono = channels_ == 1;
    size_t wanted = isMono ? stereo.size() / 2 : stereo.size(), count = 0;
    while (count < wanted) {
        int part = 0;
        long read = ov_read(file_.get(), reinterpret_cast<char*>(&stereo[count]),
                            static_cast<int>((wanted - count) * sizeof(int16_t)), 0, 2, 1, &part);
        if (read == OV_HOLE) continue;  // skips damaged data
        if (read <= 0) break;
        count += static_cast<size_t>(read) / sizeof(int16_t);
    }
    if (!isMono) return count;
    // Goes backwards so that no mono sample is overwritten before it is copied: of three, sample 2
    // goes to 4 and 5, then 1 to 2 and 3, then 0 to 0 and 1.
    for (size_t i = count; i-- > 0;) stereo[2 * i] = stereo[2 * i + 1] = stereo[i];
    return 2 * count;
}

}  // namespace pond::audio
