// Reads an Ogg Vorbis sound from memory, piece by piece. The bytes must outlive it.
#pragma once
#include <span>
#include <string_view>

struct OggVorbis_File;

namespace audio {

class OggReader {
  public:
    explicit OggReader(std::string_view ogg);
    ~OggReader();
    OggReader(const OggReader&) = delete;

    bool IsGood() const;
    double Seconds() const;
    int Rate() const;
    void Seek(double seconds);
    // Fills with pairs of left and right, from one channel too. The count of numbers read; 0 at the end.
    size_t Read(std::span<int16_t> stereo);

  private:
    std::string_view bytes_;
    size_t place_ = 0;
    std::unique_ptr<OggVorbis_File> file_;
    bool isOpen_ = false;
};

}  // namespace audio
