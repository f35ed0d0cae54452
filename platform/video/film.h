// Plays Ogg Theora films from memory, picture by picture. Their sound is a separate file.
//     auto film = video::Film::Open(bytes);          // the error says what is wrong with the file
//     while (film->Advance(seconds)) Show(film->Picture());
#pragma once
#include <expected>
#include <memory>
#include <string>

#include "platform/render/pixels.h"

namespace pond::video {

// Where a film stores the opacity of its pictures, as levels of grey: nowhere, in their right half, or in their lower
// half. Only the other half is shown.
enum class RenderType { XRGB, HRGB, VRGB };

class Film {
  public:
    using Bytes = std::shared_ptr<const std::string>;
    // Decodes the first picture as well. Fails if there is none, or if the film would take too much memory.
    static std::expected<std::unique_ptr<Film>, std::string> Open(Bytes ogg, RenderType type = RenderType::XRGB);
    ~Film();
    Film(const Film&) = delete;

    int Width() const { return picture_.width; }
    int Height() const { return picture_.height; }
    double Seconds() const { return seconds_; }  // as the file says; a damaged one may end earlier
    int Frames() const { return static_cast<int>(seconds_ / frameSeconds_ + 0.5); }
    int Frame() const { return frame_; }  // number of the current picture, from 0 on
    double FrameSeconds() const { return frameSeconds_; }

    // Advances to the picture for this time, and returns whether it is a new one. There is no way back. Pictures in
    // between are never shown.
    bool Advance(double seconds);
    const gfx::Pixels& Picture() const { return picture_; }
    bool HasEnded(double seconds) const { return isAtEnd_ && seconds >= (frame_ + 1) * frameSeconds_; }

  private:
    struct Decoder;
    Film(Bytes ogg, RenderType type);
    std::string ReadHeaders();  // returns what is wrong, or an empty text
    bool ReadPacket();
    bool FindNext();
    bool DecodeNext();
    void TakePicture();

    const Bytes ogg_;
    const RenderType type_;
    std::unique_ptr<Decoder> decoder_;
    gfx::Pixels picture_;
    double seconds_ = 0, frameSeconds_ = 0;
    int frame_ = -1, next_ = 0;
    bool hasNext_ = false, isAtEnd_ = false;
};

}  // namespace pond::video
