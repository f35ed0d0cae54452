// Reads an Ogg Vorbis sound from memory, piece by piece. The bytes must outlive it.
#pragma once
#include <span>
#include <string_view>

struct OggVorbis_File;

namespace audio {

// The place of the last packet of a stream, from its last page; -1 when there is none. Other streams are passed over.
int64_t LastPlaceInOgg(std::string_view ogg, uint32_t stream);
// How long a Vorbis sound lasts, which takes no decoding; 0 when it is none, or has more than two channels.
double SecondsOfOgg(std::string_view ogg);

// One that is damaged at its beginning is empty.
class OggReader {
  public:
    explicit OggReader(std::string_view ogg);
    ~OggReader();
    OggReader(const OggReader&) = delete;

    int Rate() const;
    void Seek(double seconds);
    // Fills with pairs of left and right, from one channel too. The count of numbers read; 0 at the end.
    size_t Read(std::span<int16_t> stereo);

  private:
    std::string_view bytes_;
    size_t place_ = 0;
    std::unique_ptr<OggVorbis_File> file_;
    bool isOpen_ = false;
    int channels_ = 0, rate_ = 44100;
};

}  // namespace audio
