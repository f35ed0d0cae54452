/*
 * Advances the two clocks once per frame and resumes the tasks whose wait is over. The awaitable
 * objects put a task into a wait list or set an alarm on a clock. A Frame's constructor sets the
 * time and runs queued work, Animate() moves tweens and wakes the tasks that are due, and Finish()
 * wakes those that wait for the end of the frame. All of them share one Scheduler, also when
 * frames are nested; other threads reach the main thread through a separate, locked queue.
 */
#include "platform/base/frame.h"

#include <algorithm>
#include <cmath>
#include <mutex>

#include "platform/base/animations.h"
#include "platform/base/log.h"
#include "platform/base/task.h"

namespace pond {

// The alarms of one clock, in a heap with the earliest on top. Each stores its index, so that it can be cancelled.
class AlarmClock {
  public:
    double now = 0;

    // The heap stores plain pointers, so an alarm must be removed before it is destroyed or moved.
    void Set(Alarm& alarm) {
        heap_.push_back(&alarm);
        MoveUp(heap_.size() - 1, &alarm);
    }
    void Remove(Alarm& alarm) {
        size_t index = alarm.index_;
        Alarm* last = heap_.back();
        heap_.pop_back();
        if (last == &alarm) return;
        // The last alarm fills the gap and may have to go either way, since it can come from
        // another branch. With the due times 1, 10, 2, 11, 12, 3, 4, removing 11 puts 4 below 10,
        // so it must move up.
        MoveUp(index, last);
        MoveDown(last->index_, last);
    }
    void Ring(WaitList& woken) {
        while (!heap_.empty() && heap_[0]->due_ <= now) {
            Alarm& alarm = *heap_[0];
            woken.Add(*alarm.task_);
            // Takes the alarm off the heap, which lets the loop advance to the next one. No task
            // runs here; the caller wakes them all afterwards.
            alarm.Cancel();
        }
    }

  private:
    static bool IsEarlier(const Alarm* a, const Alarm* b) {
        // A heap doesn't keep equal elements in order, so alarms due at the same time ring in the
        // order in which they were set.
        return a->due_ != b->due_ ? a->due_ < b->due_ : a->order_ < b->order_;
    }
    void Put(size_t index, Alarm* alarm) {
        heap_[index] = alarm;
        alarm->index_ = index;
    }
    // Shifts later parents down into the gap and writes `alarm` once, where it finally belongs.
    // Put() keeps each index_ right on the way.
    void MoveUp(size_t index, Alarm* alarm) {
        for (; index > 0 && IsEarlier(alarm, heap_[(index - 1) / 2]); index = (index - 1) / 2) {
            Put(index, heap_[(index - 1) / 2]);
        }
        Put(index, alarm);
    }
    void MoveDown(size_t index, Alarm* alarm) {
        for (size_t child; (child = index * 2 + 1) < heap_.size(); index = child) {
            if (child + 1 < heap_.size() && IsEarlier(heap_[child + 1], heap_[child])) child++;
            if (!IsEarlier(heap_[child], alarm)) break;
            Put(index, heap_[child]);
        }
        Put(index, alarm);
    }

    std::vector<Alarm*> heap_;
};

namespace {

struct Scheduler {
    FrameTime time;
    AlarmClock game, real;
    // NextFrame() adds to nextFrame; the next Frame moves those tasks to thisFrame, and its
    // Animate() wakes them.
    WaitList thisFrame, nextFrame, endOfFrame;
    int memoryHolders = 0;  // number of Frame and DeferredFrees objects; memory is freed when there are none
};
// Never freed: destructors of static objects may still need it.
Scheduler& TheScheduler() {
    static Scheduler& scheduler = *new Scheduler;
    return scheduler;
}

struct MainThreadQueue {
    std::mutex mutex;
    std::vector<Action<>> work;
};
MainThreadQueue& TheMainThreadQueue() {
    static MainThreadQueue& queue = *new MainThreadQueue;
    return queue;
}

void RunQueuedWork() {
    std::vector<Action<>> work;
    {
        std::lock_guard lock(TheMainThreadQueue().mutex);
        // Taken out under the lock but run without it, so work may call RunOnMainThread() itself;
        // what it adds waits for the next frame.
        work.swap(TheMainThreadQueue().work);
    }
    for (Action<>& one : work) {
        try {
            one();
        } catch (...) {
            LogCurrentException("in work queued for the main thread");
        }
        // Destroys what the action holds before the next one runs, not after the whole batch.
        one = {};
    }
}

std::atomic<int> externalWork = 0;

}  // namespace

const FrameTime& ThisFrame() { return TheScheduler().time; }

Frame::Frame(double gameSeconds, double realSeconds) {
    AssertMainThread();
    Scheduler& scheduler = TheScheduler();
    scheduler.memoryHolders++;
    FrameTime& time = scheduler.time;
    time.game += gameSeconds;
    time.real += realSeconds;
    time.gameStep = static_cast<float>(gameSeconds);
    time.realStep = static_cast<float>(realSeconds);
    time.number++;
    scheduler.game.now = time.game;
    scheduler.real.now = time.real;
    // Comes before any task or queued work runs, so that one which awaits NextFrame() there isn't
    // woken by this frame's Animate().
    scheduler.thisFrame.AddAll(scheduler.nextFrame);
    ResumeQueued();
    RunQueuedWork();
}

void Frame::Animate() {
    Scheduler& scheduler = TheScheduler();
    MoveTweens(scheduler.time.gameStep);
    WaitList woken;
    woken.AddAll(scheduler.thisFrame);  // first, so that a task that finishes in this frame wins against its timeout
    scheduler.game.Ring(woken);
    scheduler.real.Ring(woken);
    woken.Wake();
    ShowNewTweens();
    ResumeQueued();
}

void Frame::Finish() {
    TheScheduler().endOfFrame.Wake();
    ResumeQueued();
}

Frame::~Frame() {
    if (--TheScheduler().memoryHolders == 0) FreeDestroyed();
}

void RunFrame(double seconds) {
    Frame frame(seconds, seconds);
    frame.Animate();
    frame.Finish();
}

DeferredFrees::DeferredFrees() { TheScheduler().memoryHolders++; }
// Frees nothing itself: what was destroyed meanwhile waits for the end of a later outermost frame,
// or for FreeDestroyed().
DeferredFrees::~DeferredFrees() { TheScheduler().memoryHolders--; }

void RunOnMainThread(Action<> work) {
    std::lock_guard lock(TheMainThreadQueue().mutex);
    TheMainThreadQueue().work.push_back(std::move(work));
}

ExternalWork::ExternalWork() { externalWork++; }
ExternalWork::~ExternalWork() { externalWork--; }
bool ExternalWork::IsPending() { return externalWork > 0; }

FrameWait NextFrame() { return {{}, &TheScheduler().nextFrame}; }
FrameWait EndOfFrame() { return {{}, &TheScheduler().endOfFrame}; }

void FrameWait::await_suspend(std::coroutine_handle<>) {
    TaskCore& waiting = *task;
    WaitList& where = *list;  // read first, since BeginWait() destroys this object if the task was dropped
    if (waiting.BeginWait()) where.Add(waiting);
}

SecondsWait Seconds(double seconds) { return {{}, Clock::Game, seconds}; }
SecondsWait RealSeconds(double seconds) { return {{}, Clock::Real, seconds}; }

void SecondsWait::await_suspend(std::coroutine_handle<>) {
    // If the task was dropped, this object is gone as well, so no member may be used after a
    // failed BeginWait().
    if (!task->BeginWait()) return;
    // Zero or a negative time waits for the next frame, without an alarm.
    if (seconds > 0)
        alarm.Set(clock, seconds, *task);
    else
        TheScheduler().nextFrame.Add(*task);
}

void Alarm::Set(Clock clock, double seconds, TaskCore& task) {
    // An alarm has only one index_, so it must leave its old heap before it enters another.
    Cancel();
    clock_ = clock == Clock::Game ? &TheScheduler().game : &TheScheduler().real;
    task_ = &task;
    // Always later than now, so that no wait ends in the frame in which it began.
    due_ = std::max(clock_->now + seconds, std::nextafter(clock_->now, std::numeric_limits<double>::infinity()));
    static int64_t newest = 0;
    order_ = ++newest;
    clock_->Set(*this);
}

void Alarm::Cancel() {
    // A null clock_ means that the alarm isn't set, so cancelling twice does nothing.
    if (auto* clock = std::exchange(clock_, nullptr)) clock->Remove(*this);
}

}  // namespace pond
