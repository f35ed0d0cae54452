// Encodes pictures as an Ogg Theora video. The output is deterministic.
#pragma once
#include <memory>
#include <string>

#include "platform/render/pixels.h"

class FilmEncoder {
  public:
    FilmEncoder(int width, int height, int picturesPerSecond);
    ~FilmEncoder();
    FilmEncoder(const FilmEncoder&) = delete;

    // All pictures must have the size given to the constructor. The last one ends the video.
    void Add(const gfx::Pixels& picture, bool isLast);
    std::string Take();  // the whole file

  private:
    struct Encoder;
    void WritePages(bool isEnd);
    std::unique_ptr<Encoder> encoder_;
    std::string file_;
};
