// The thread pool behind Background().
#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "platform/base/frame.h"
#include "platform/base/task.h"
#include "platform/base/threads.h"

namespace pond {

namespace {

std::atomic<bool> isEnding = false;  // the threads end when there are no more jobs

struct Job {
    std::unique_ptr<BackgroundJob> job;
    std::unique_ptr<ExternalWork> untilDelivered = std::make_unique<ExternalWork>();
};

class Workers {
  public:
    Workers() {
        unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 4u);
        for (unsigned i = 0; i < count; i++) {
            threads_.emplace_back([this] { Work(); });
        }
    }
    ~Workers() {
        {
            std::lock_guard lock(mutex_);
            isEnding = true;
        }
        more_.notify_all();
        for (std::thread& thread : threads_) thread.join();
    }
    void Add(std::unique_ptr<BackgroundJob> job) {
        std::lock_guard lock(mutex_);
        jobs_.push_back({std::move(job)});
        more_.notify_one();
    }

  private:
    void Work() {
        while (true) {
            std::unique_lock lock(mutex_);
            more_.wait(lock, [this] { return isEnding || !jobs_.empty(); });
            if (jobs_.empty()) return;
            Job next = std::move(jobs_.front());
            jobs_.pop_front();
            lock.unlock();
            next.job->Run();
            RunOnMainThread([next = std::move(next)] { next.job->Deliver(); });
        }
    }

    std::mutex mutex_;
    std::condition_variable more_;
    std::deque<Job> jobs_;
    std::vector<std::thread> threads_;
};

}  // namespace

bool IsProgramEnding() { return isEnding; }

void StartInBackground(std::unique_ptr<BackgroundJob> job) {
    static Workers workers;
    workers.Add(std::move(job));
}

}  // namespace pond

#if __has_feature(thread_sanitizer)
// Ignores memory accesses of graphics drivers, OpenAL and the C library: they were built without the sanitizer, which
// therefore doesn't see all of their locks. The first data race ends the process, since one that a test kills afterwards
// couldn't report it by its exit status.
extern "C" const char* __tsan_default_options() { return "ignore_noninstrumented_modules=1 halt_on_error=1"; }
#endif
