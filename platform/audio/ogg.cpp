#include "platform/audio/ogg.h"

#include <vorbis/vorbisfile.h>

namespace audio {

OggReader::OggReader(std::string_view ogg) : bytes_(ogg), file_(std::make_unique<OggVorbis_File>()) {
    ov_callbacks memory{
        .read_func = [](void* to, size_t size, size_t count, void* self) -> size_t {
            auto& reader = *static_cast<OggReader*>(self);
            count = std::min(count, (reader.bytes_.size() - reader.place_) / size);
            std::memcpy(to, reader.bytes_.data() + reader.place_, count * size);
            reader.place_ += count * size;
            return count;
        },
        .seek_func =
            [](void* self, ogg_int64_t offset, int whence) {
                auto& reader = *static_cast<OggReader*>(self);
                auto size = static_cast<ogg_int64_t>(reader.bytes_.size());
                offset += whence == SEEK_CUR ? static_cast<ogg_int64_t>(reader.place_) : whence == SEEK_END ? size : 0;
                if (offset < 0 || offset > size) return -1;
                reader.place_ = static_cast<size_t>(offset);
                return 0;
            },
        .close_func = nullptr,
        .tell_func = [](void* self) { return static_cast<long>(static_cast<OggReader*>(self)->place_); },
    };
    isOpen_ = ov_open_callbacks(this, file_.get(), nullptr, 0, memory) == 0;
}

OggReader::~OggReader() {
    if (isOpen_) ov_clear(file_.get());
}

bool OggReader::IsGood() const {
    if (!isOpen_) return false;
    const vorbis_info& info = *ov_info(file_.get(), -1);
    return info.channels <= 2 && info.rate > 0 && info.rate <= 192'000;
}

double OggReader::Seconds() const { return ov_time_total(file_.get(), -1); }
int OggReader::Rate() const { return static_cast<int>(ov_info(file_.get(), -1)->rate); }
void OggReader::Seek(double seconds) { ov_time_seek(file_.get(), seconds); }

size_t OggReader::Read(std::span<int16_t> stereo) {
    bool isMono = ov_info(file_.get(), -1)->channels == 1;
    size_t wanted = isMono ? stereo.size() / 2 : stereo.size(), count = 0;
    while (count < wanted) {
        int part = 0;
        long read = ov_read(file_.get(), reinterpret_cast<char*>(&stereo[count]),
                            static_cast<int>((wanted - count) * sizeof(int16_t)), 0, 2, 1, &part);
        if (read == OV_HOLE) continue;  // a damaged place is skipped
        if (read <= 0) break;
        count += static_cast<size_t>(read) / sizeof(int16_t);
    }
    if (!isMono) return count;
    for (size_t i = count; i-- > 0;) stereo[2 * i] = stereo[2 * i + 1] = stereo[i];
    return 2 * count;
}

}  // namespace audio
