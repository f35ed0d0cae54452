// Writes pictures as an Ogg Theora film. The same pictures give the same bytes.
#pragma once
#include <memory>
#include <string>

#include "platform/render/pixels.h"

class FilmEncoder {
  public:
    FilmEncoder(int width, int height, int picturesPerSecond);
    ~FilmEncoder();
    FilmEncoder(const FilmEncoder&) = delete;

    // All have that size. The last one ends the film.
    void Add(const gfx::Pixels& picture, bool isLast);
    std::string Take();  // the whole file

  private:
    struct Encoder;
    void WritePages(bool isEnd);
    std::unique_ptr<Encoder> encoder_;
    std::string file_;
};
