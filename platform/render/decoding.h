// Decodes a picture's file to pixels. Threads decode the expected pictures in order; a caller that needs one before its
// turn decodes it itself.
#pragma once
#include <atomic>
#include <expected>
#include <memory>
#include <optional>
#include <string>

#include "platform/content/sprite_list.h"
#include "platform/render/planes.h"

namespace pond::gfx {

class Decoding {
  public:
    using Result = std::expected<Pixels, std::string>;

    // Queues the picture for the decoder threads.
    static std::shared_ptr<Decoding> Begin(PictureSheet file);
    // Moves the texture data out of `file`. A picture that is alone on its texture may become planes.
    explicit Decoding(PictureSheet file);

    PictureSheet& File() { return file_; }
    bool IsReady() const { return state_ == State::Ready; }
    Result Take();                                          // call once; waits if a thread is decoding it
    std::optional<Planes>& GetPlanes() { return planes_; }  // set after Take() if planes replace the pixels

    void DecodeOnce();  // called by the threads

  private:
    enum class State { Waiting, Begun, Ready };
    PictureSheet file_;
    std::string texture_, alpha_;
    Result result_;
    std::optional<Planes> planes_;
    std::atomic<State> state_ = State::Waiting;
};

}  // namespace pond::gfx
