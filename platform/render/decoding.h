// A picture on its way from the file to its pixels. Threads decode what is expected, in its order; whoever needs a
// picture before its turn decodes it at once.
#pragma once
#include "platform/content/sprite_list.h"
#include "platform/render/planes.h"

namespace gfx {

class Decoding {
  public:
    using Result = std::expected<Pixels, std::string>;

    // Threads begin with it.
    static std::shared_ptr<Decoding> Begin(PictureSheet file);
    // Pictures that lie alone on their texture may become planes. The file's textures are taken out of it.
    explicit Decoding(PictureSheet file);

    PictureSheet& File() { return file_; }
    bool IsReady() const { return state_ == State::Ready; }
    Result Take();                                         // once; it waits if a thread has begun with it
    std::optional<Planes>& InPlanes() { return planes_; }  // then; instead of the pixels

    void DoIfNobodyDoes();  // for the threads

  private:
    enum class State { Waiting, Begun, Ready };
    PictureSheet file_;
    std::string texture_, alpha_;
    Result result_;
    std::optional<Planes> planes_;
    std::atomic<State> state_ = State::Waiting;
};

}  // namespace gfx
