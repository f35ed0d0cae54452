// Task<T>: coroutines, for everything that takes longer than a frame. A task is a method of its owner, or a function
// whose first parameter is the owner. It runs immediately up to its first real wait, resumes on the main thread, and is
// dropped when the owner is destroyed.
//
//   Task<> Shop::Buy(int price) {
//       bool yes = co_await windows.Open<WinConfirm>(price)->Result();
//       if (yes) purchases.Pay(price);
//   }
//
//   co_await NextFrame();  co_await EndOfFrame();  co_await Seconds(0.5);  co_await RealSeconds(2);
//   int level = co_await board.Merge(a, b);      // returns the result, or rethrows the exception
//   Task<> loading = scenes.Load(name);          // can be awaited later, and several times
//   Bytes news = co_await Within(10, http.Get(url));                 // throws TimedOut if it isn't done by then
//   Bytes zip = co_await Background([data] { return Pack(data); });  // on a thread: capture copies, no Ref, no this
//
// After a wait, only `this`, values and Refs are still valid. Any wait can be the end of a task, so change and store
// the state first, and show it afterwards. Await a task, keep it, or call .RunDetached(). An exception is rethrown in
// the tasks that await it, or logged if there are none. Awaiting a dropped task throws Cancelled, which must not be
// caught, except to rethrow it.
#pragma once
#include <coroutine>
#include <cstddef>
#include <cstdint>
#include <exception>
#include <memory>
#include <optional>
#include <source_location>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "platform/base/owner.h"

namespace pond {

// Not derived from std::exception, so that it isn't caught by accident.
struct Cancelled {};
struct TimedOut : std::runtime_error {
    TimedOut() : std::runtime_error("timed out") {}
};

// --- Building blocks

struct WaitLink {
    WaitLink* previous = this;
    WaitLink* next = this;
    WaitLink() = default;
    WaitLink(const WaitLink&) = delete;
    ~WaitLink() { Unlink(); }
    void Unlink() {
        previous->next = next;
        next->previous = previous;
        previous = next = this;
    }
};

// Tasks that wait for the same thing, in order.
class WaitList {
  public:
    bool IsEmpty() const { return links_.next == &links_; }
    void Add(WaitLink& link);
    void AddAll(WaitList& others);
    void AddAllFirst(WaitList& others);
    // Resumes all tasks before it returns. A resumed task may drop others in the list.
    void Wake();

  private:
    WaitLink links_;
};

// Status and result of a task. Reference-counted, since it outlives the coroutine.
class TaskState {
  public:
    enum Status : uint8_t { Running, Done, Failed, Dropped };

    TaskState() = default;
    TaskState(const TaskState&) = delete;
    void Hold() { ++holders_; }
    void Release();
    bool IsAwaited() const { return holders_ > 1; }                       // for a Promise: does any Task refer to it?
    bool IsShared() const { return holders_ > 1 + (status == Running); }  // for the holder of a Task: are there others?
    void Stop();

    // Only the first call of these three has an effect.
    void EndAndWake(Status status);
    void FailAndWake(std::exception_ptr error);
    void DropAndResumeLater();
    void ThrowUnlessDone();

    Status status = Running;
    WaitList waiting;

  protected:
    virtual ~TaskState() = default;

  private:
    friend class TaskCore;
    int holders_ = 1;
    TaskCore* core_ = nullptr;  // null once the coroutine has ended
    std::exception_ptr error_;
    bool wasRethrown_ = false;  // the error was rethrown somewhere, so it needn't be logged
    std::source_location where_;
};
template <class T>
class TaskResult final : public TaskState {
  public:
    std::optional<T> value;
};
template <>
class TaskResult<void> final : public TaskState {};

// The part of a coroutine's promise that doesn't depend on the result type.
class TaskCore : public WaitLink {
  public:
    TaskCore(const Owner& owner, TaskState* state);

    // Destroys the coroutine now, or at its next suspension point if it is running.
    void Drop();
    // Called before the task suspends. Returns false if it was dropped before; the coroutine is destroyed then.
    bool BeginWait();
    void Resume();
    void ResumeLater();  // between two handlers, never within the current call
    bool WasDropped() const { return dropped_; }

    std::suspend_never initial_suspend() noexcept { return {}; }
    auto final_suspend() noexcept {
        struct Last {
            TaskCore* core;
            bool await_ready() noexcept { return false; }
            void await_suspend(std::coroutine_handle<>) noexcept { core->Finish(); }
            void await_resume() noexcept {}
        };
        return Last{this};
    }
    void unhandled_exception() noexcept;

  protected:
    std::coroutine_handle<> handle_;
    TaskState* state_;
    std::source_location where_;

  private:
    friend class Owner;
    friend std::vector<std::string> WaitingTasks();
    void Finish() noexcept;
    void End();
    void LeaveOwner();

    Life owner_;
    TaskCore* nextOfOwner_ = nullptr;
    TaskCore** linkInOwner_ = nullptr;  // the pointer that points to this task
    bool running_ = true;
    bool dropped_ = false;
    TaskState::Status end_ = TaskState::Done;
};

// Base class of everything that can be awaited, except tasks.
struct Wait {
    TaskCore* task = nullptr;
    bool await_ready() const { return false; }
    void await_resume() const {}
};

// --- Task

template <class T>
class [[nodiscard("await it, keep it, or write .RunDetached()")]] Task {
  public:
    Task() = default;  // empty: counts as done
    explicit Task(TaskResult<T>* state) : state_(state) { state_->Hold(); }
    Task(const Task& other) : state_(other.state_) {
        if (state_) state_->Hold();
    }
    Task(Task&& other) noexcept : state_(std::exchange(other.state_, nullptr)) {}
    Task& operator=(Task other) noexcept {
        std::swap(state_, other.state_);
        return *this;
    }
    ~Task() {
        if (state_) state_->Release();
    }

    bool IsDone() const { return !state_ || state_->status != TaskState::Running; }
    // Drops the coroutine. A task that waits for a Promise has none, and isn't affected.
    void Stop() const {
        if (state_) state_->Stop();
    }
    void RunDetached() const {}

    TaskResult<T>* State() const { return state_; }
    // Returns the result of a task that is done. Throws its error, or Cancelled if it was dropped.
    T Result() const& {
        ThrowUnlessDone();
        if constexpr (!std::is_void_v<T>) return *state_->value;
    }
    T Result() && {
        ThrowUnlessDone();
        if constexpr (std::is_copy_constructible_v<T>) {
            if (state_->IsShared()) return *state_->value;
        }
        if constexpr (!std::is_void_v<T>) return std::move(*state_->value);
    }

  private:
    void ThrowUnlessDone() const {
        if (!state_ && !std::is_void_v<T>) throw Cancelled();
        if (state_) state_->ThrowUnlessDone();
    }

    TaskResult<T>* state_ = nullptr;
};

void WaitForTask(TaskCore& task, TaskState* awaited);

template <class T>
struct TaskWait {
    TaskCore* task;
    Task<T> awaited;
    bool await_ready() const { return awaited.IsDone() && !task->WasDropped(); }
    void await_suspend(std::coroutine_handle<>) { WaitForTask(*task, awaited.State()); }
    T await_resume() { return std::move(awaited).Result(); }
};

template <class T>
class TaskPromise;
template <class T>
class TaskPromiseBase : public TaskCore {
  public:
    using Where = std::source_location;
    template <class... Parameters>
    explicit TaskPromiseBase(const Owner& owner, const Parameters&...) : TaskCore(owner, new TaskResult<T>) {}

    Task<T> get_return_object() {
        handle_ = std::coroutine_handle<TaskPromise<T>>::from_promise(static_cast<TaskPromise<T>&>(*this));
        return Task<T>(Result());
    }
    template <class U>
    TaskWait<U> await_transform(Task<U> awaited, Where here = Where::current()) {
        where_ = here;
        return {this, std::move(awaited)};
    }
    template <class W>
        requires std::is_base_of_v<Wait, W>
    W&& await_transform(W&& wait, Where here = Where::current()) {
        where_ = here;
        wait.task = this;
        return std::move(wait);
    }

  protected:
    TaskResult<T>* Result() { return static_cast<TaskResult<T>*>(state_); }
};
template <class T>
class TaskPromise final : public TaskPromiseBase<T> {
  public:
    using TaskPromiseBase<T>::TaskPromiseBase;
    template <class U = T>
    void return_value(U&& value) {
        this->Result()->value.emplace(std::forward<U>(value));
    }
};
template <>
class TaskPromise<void> final : public TaskPromiseBase<void> {
  public:
    using TaskPromiseBase<void>::TaskPromiseBase;
    void return_void() {}
};

// Whether a parameter is still valid after the task has waited.
template <class P>
constexpr bool staysValidInTask = !std::is_reference_v<P> && !std::is_pointer_v<P>;
template <>
inline constexpr bool staysValidInTask<std::string_view> = false;
template <class T, size_t size>
constexpr bool staysValidInTask<std::span<T, size>> = false;

}  // namespace pond

template <class T, class First, class... Rest>
struct std::coroutine_traits<pond::Task<T>, First, Rest...> {
    static_assert(std::is_base_of_v<pond::Owner, std::remove_cvref_t<First>>,
                  "a task is a method of an Owner, or a function (also a static lambda) that takes an Owner& first");
    static_assert(
        (pond::staysValidInTask<Rest> && ...),
        "a task's parameters must be values: pass a Ref<Item>, a std::string or a std::vector, not a reference, "
        "pointer or view");
    using promise_type = pond::TaskPromise<T>;
};

namespace pond {

// --- Waiting for time

struct [[nodiscard("co_await it")]] FrameWait : Wait {
    WaitList* list;
    void await_suspend(std::coroutine_handle<>);
};
FrameWait NextFrame();   // always a later frame than the current one
FrameWait EndOfFrame();  // after everything is drawn

enum class Clock { Game, Real };
// Resumes a task at a given time, even if the task also waits for something else. It is cancelled when that wait ends.
class Alarm {
  public:
    Alarm() = default;
    Alarm(const Alarm&) = delete;
    ~Alarm() { Cancel(); }
    void Set(Clock clock, double seconds, TaskCore& task);
    void Cancel();

  private:
    friend class AlarmClock;
    class AlarmClock* clock_ = nullptr;
    TaskCore* task_ = nullptr;
    double due_ = 0;
    int64_t order_ = 0;
    size_t index_ = 0;  // in the heap of its clock
};
struct [[nodiscard("co_await it")]] SecondsWait : Wait {
    Clock clock;
    double seconds;
    Alarm alarm;
    void await_suspend(std::coroutine_handle<>);
};
SecondsWait Seconds(double seconds);      // game time; 0 or less waits for the next frame
SecondsWait RealSeconds(double seconds);  // continues while the game is paused

void WaitForTaskOrAlarm(TaskCore& task, TaskState* awaited, double seconds, Alarm& alarm);

template <class T>
struct [[nodiscard("co_await it")]] WithinWait : Wait {
    double seconds;
    Task<T> awaited;
    Alarm alarm;
    bool await_ready() const { return awaited.IsDone() && !task->WasDropped(); }
    void await_suspend(std::coroutine_handle<>) { WaitForTaskOrAlarm(*task, awaited.State(), seconds, alarm); }
    T await_resume() {
        if (awaited.IsDone()) return std::move(awaited).Result();
        if (!awaited.State()->IsShared()) awaited.Stop();
        throw TimedOut();
    }
};
// Throws TimedOut if `task` takes longer than `seconds` (real time), and stops it unless others hold it too.
template <class T>
WithinWait<T> Within(double seconds, Task<T> task) {
    return {{}, seconds, std::move(task)};
}

// --- Promises

// Completes a wait from outside a coroutine, as windows and requests do. If it is destroyed without a result, waiting
// tasks get a Cancelled exception.
template <class T = void>
class Promise {
  public:
    Promise() = default;
    Promise(Promise&& other) noexcept : state_(std::exchange(other.state_, new TaskResult<T>)) {}
    Promise& operator=(Promise other) noexcept {
        std::swap(state_, other.state_);
        return *this;
    }
    ~Promise() {
        state_->DropAndResumeLater();
        state_->Release();
    }

    Task<T> Wait() { return Task<T>(state_); }
    // Returns true if there is still a Task that waits for it.
    bool IsAwaited() const { return state_->IsAwaited(); }
    bool IsDone() const { return state_->status != TaskState::Running; }

    // Resume the waiting tasks before they return. Only the first result counts.
    template <class U = T>
        requires(!std::is_void_v<T>)
    void Resolve(U&& value) {
        if (IsDone()) return;
        state_->value.emplace(std::forward<U>(value));
        state_->EndAndWake(TaskState::Done);
    }
    void Resolve()
        requires std::is_void_v<T>
    {
        state_->EndAndWake(TaskState::Done);
    }
    void Fail(std::exception_ptr error) { state_->FailAndWake(std::move(error)); }
    template <class E>
        requires std::is_base_of_v<std::exception, E>
    void Fail(const E& error) {
        Fail(std::make_exception_ptr(error));
    }

  private:
    TaskResult<T>* state_ = new TaskResult<T>;
};

// --- Background

class BackgroundJob {
  public:
    virtual ~BackgroundJob() = default;
    virtual void Run() = 0;      // on a worker thread
    virtual void Deliver() = 0;  // on the main thread
};
void StartInBackground(std::unique_ptr<BackgroundJob> job);

template <class F, class R>
class BackgroundCall final : public BackgroundJob {
  public:
    explicit BackgroundCall(F&& function) : function_(std::move(function)) {}
    Task<R> Wait() { return answer_.Wait(); }
    void Run() override {
        try {
            if constexpr (std::is_void_v<R>)
                function_();
            else
                result_.emplace(function_());
        } catch (...) {
            error_ = std::current_exception();
        }
    }
    void Deliver() override {
        if (error_) return answer_.Fail(error_);
        if constexpr (std::is_void_v<R>)
            answer_.Resolve();
        else
            answer_.Resolve(std::move(*result_));
    }

  private:
    F function_;
    std::exception_ptr error_;
    std::optional<std::conditional_t<std::is_void_v<R>, char, R>> result_;
    Promise<R> answer_;
};
template <class F>
auto Background(F function) {
    using Call = BackgroundCall<F, decltype(function())>;
    auto call = std::make_unique<Call>(std::move(function));
    auto wait = call->Wait();
    StartInBackground(std::move(call));
    return wait;
}

// Describes all waiting tasks, to find one that never ends: "WinShop in Shop::Buy, shop.cpp:31".
std::vector<std::string> WaitingTasks();

}  // namespace pond
