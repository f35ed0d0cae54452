// TaskMutex: lets one task at a time do something, in the order in which they call Acquire().
//
//     const TaskMutex::Lock lock = co_await uploads_.Acquire();  // held until the end of the scope
//
// A task that throws or is cancelled also releases the mutex, or its place in the queue. The next task resumes between
// two handlers, never inside the call that released the mutex. A mutex must outlive the tasks that use it, so make it a
// member of their owner.
#pragma once
#include <coroutine>
#include <list>
#include <utility>

#include "platform/base/task.h"

namespace pond {

class TaskMutex {
    // The holder, then all that wait. An entry is null until its task has to wait in Acquire().
    using Queue = std::list<TaskCore*>;

  public:
    class [[nodiscard]] Lock {
      public:
        explicit Lock(Queue& queue) : queue_(&queue), position_(queue.insert(queue.end(), nullptr)) {}
        Lock(Lock&& other) noexcept : queue_(std::exchange(other.queue_, nullptr)), position_(other.position_) {}
        ~Lock() {
            if (!queue_) return;
            const bool wasHeld = IsHeld();
            queue_->erase(position_);
            if (wasHeld && !queue_->empty() && queue_->front()) queue_->front()->ResumeLater();
        }

      private:
        friend class TaskMutex;
        bool IsHeld() const { return position_ == queue_->begin(); }

        Queue* queue_;
        Queue::iterator position_;
    };

    TaskMutex() = default;
    TaskMutex(const TaskMutex&) = delete;

    struct [[nodiscard("co_await it")]] LockWait : Wait {
        Lock lock;
        bool await_ready() const { return lock.IsHeld() && !task->WasDropped(); }
        void await_suspend(std::coroutine_handle<>) {
            TaskCore& waiting = *task;
            TaskCore*& slot = *lock.position_;
            if (waiting.BeginWait()) slot = &waiting;  // otherwise, this object has been destroyed
        }
        Lock await_resume() { return std::move(lock); }
    };
    LockWait Acquire() { return {{}, Lock(queue_)}; }
    bool IsLocked() const { return !queue_.empty(); }

  private:
    Queue queue_;
};

}  // namespace pond
