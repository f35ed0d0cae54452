#include "platform/render/decoding.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>

namespace pond::gfx {
namespace {

class Threads {
  public:
    ~Threads() {
        {
            const std::lock_guard lock(mutex_);
            isEnding_ = true;
        }
        more_.notify_all();
        for (std::thread& thread : threads_) thread.join();
    }
    void Add(const std::shared_ptr<Decoding>& next) {
        const std::lock_guard lock(mutex_);
        queue_.push_back(next);
        static const size_t maxThreads = std::clamp(std::thread::hardware_concurrency(), 2u, 9u) - 1;
        if (idle_ < queue_.size() && threads_.size() < maxThreads) threads_.emplace_back([this] { Work(); });
        more_.notify_one();
    }

  private:
    void Work() {
        std::unique_lock lock(mutex_);
        while (true) {
            ++idle_;
            more_.wait(lock, [this] { return isEnding_ || !queue_.empty(); });
            --idle_;
            if (isEnding_) return;
            const std::shared_ptr<Decoding> next = queue_.front().lock();  // null if no longer needed
            queue_.pop_front();
            lock.unlock();
            if (next) next->DecodeOnce();
            lock.lock();
        }
    }

    std::mutex mutex_;
    std::condition_variable more_;
    std::deque<std::weak_ptr<Decoding>> queue_;
    size_t idle_ = 0;
    bool isEnding_ = false;
    std::vector<std::thread> threads_;
};

Decoding::Result DecodeWith(const std::string& texture, const std::string& alpha) {
    Decoding::Result colors = Decode(texture);
    if (!colors || alpha.empty()) return colors;
    const Decoding::Result clear = Decode(alpha);
    return clear ? WithAlpha(*std::move(colors), *clear) : std::move(colors);
}

}  // namespace

Decoding::Decoding(PictureSheet file)
    : file_(std::move(file)), texture_(std::exchange(file_.texture, {})), alpha_(std::exchange(file_.alpha, {})) {}

std::shared_ptr<Decoding> Decoding::Begin(PictureSheet file) {
    static Threads threads;
    auto decoding = std::make_shared<Decoding>(std::move(file));
    threads.Add(decoding);
    return decoding;
}

void Decoding::DecodeOnce() {
    State waiting = State::Waiting;
    if (!state_.compare_exchange_strong(waiting, State::Begun)) return;
    const std::string texture = std::exchange(texture_, {});
    result_ = DecodeWith(texture, std::exchange(alpha_, {}));
    const bool isAlone = file_.pictures.size() == 1 && !file_.pictures[0].isTile;
    if (result_ && isAlone && ShouldUsePlanes(texture, *result_)) {
        planes_.emplace(*result_);
        if (planes_->bytes.height <= Planes::Highest)
            result_->data = {};
        else
            planes_.reset();
    }
    state_ = State::Ready;
    state_.notify_all();
}

Decoding::Result Decoding::Take() {
    DecodeOnce();
    state_.wait(State::Begun);
    return std::move(result_);
}

}  // namespace pond::gfx
