// Decodes Ogg Vorbis sounds from memory, piece by piece.
#pragma once
#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string_view>

#include "platform/base/namespace.h"

struct OggVorbis_File;

namespace pond::audio {

// Returns the position at the end of a stream, from its last page, or -1 if there is none. Skips other streams.
int64_t LastPositionInOgg(std::string_view ogg, uint32_t stream);
// Returns the duration of a Vorbis sound without decoding it. Returns 0 if it is invalid or has more than two channels.
double SecondsOfOgg(std::string_view ogg);

// Reads one sound, whose bytes must outlive the reader. If the beginning is damaged, there is nothing to read.
class OggReader {
  public:
    explicit OggReader(std::string_view ogg);
    ~OggReader();
    OggReader(const OggReader&) = delete;

    int Rate() const;
    void Seek(double seconds);
    // Fills `stereo` with left and right samples in turn, even for a mono sound. Returns their number, 0 at the end.
    size_t Read(std::span<int16_t> stereo);

  private:
    std::string_view bytes_;
    size_t offset_ = 0;
    std::unique_ptr<OggVorbis_File> file_;
    bool isOpen_ = false;
    int channels_ = 0, rate_ = 44100;
};

}  // namespace pond::audio
