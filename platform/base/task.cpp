/*
 * Runs coroutines on intrusive lists: a task that waits is linked into the WaitList of what it
 * awaits, and Wake() unlinks and resumes it. A coroutine ends either in Finish(), when its body is
 * over, or in End(), when it is dropped. Both detach it from its TaskState before destroying it,
 * so the state can outlive it and tell the awaiting tasks how it ended.
 */
#include "platform/base/task.h"

#include <fmt/format.h>

#include "platform/base/frame.h"
#include "platform/base/log.h"

namespace pond {

namespace {

// The tasks that the innermost WaitList::Wake() has yet to resume. A task that ends puts those that await it in front
// instead of resuming them itself, so that a long chain of tasks doesn't overflow the stack.
constinit WaitList* resuming = nullptr;

// Tasks that ResumeQueued() will resume.
WaitList& QueuedTasks() {
    static WaitList& list = *new WaitList;
    return list;
}

std::string_view FileName(std::string_view path) { return path.substr(path.rfind('/') + 1); }

// Returns "Shop::Buy, shop.cpp:31" for "Task<> Game::(anonymous namespace)::Shop::Buy(int)".
std::string LocationText(const std::source_location& where) {
    const std::string signature = WithoutPond(where.function_name());
    std::string_view function = signature;
    function = function.substr(0, function.rfind('('));
    // With "Task<> Shop::Buy" there is only one "::", so type is npos and the last line removes
    // "Task<> " instead.
    size_t method = function.rfind("::");
    size_t type = method == function.npos ? method : function.rfind("::", method - 1);
    if (type != function.npos) function.remove_prefix(type + 2);
    function.remove_prefix(function.rfind(' ') + 1);
    return fmt::format("{}, {}:{}", function, FileName(where.file_name()), where.line());
}

}  // namespace

void WaitList::Add(WaitLink& link) {
    link.Unlink();
    link.previous = links_.previous;
    link.next = &links_;
    links_.previous->next = &link;
    links_.previous = &link;
}

void WaitList::AddAll(WaitList& others) {
    // Without this check, the list head of `others` itself would be linked into this list.
    if (others.IsEmpty()) return;
    WaitLink* first = others.links_.next;
    WaitLink* last = others.links_.previous;
    others.links_.previous = others.links_.next = &others.links_;
    first->previous = links_.previous;
    last->next = &links_;
    links_.previous->next = first;
    links_.previous = last;
}

// If this list holds C and `others` holds A and B, `others` becomes A, B, C and is then moved back
// here.
void WaitList::AddAllFirst(WaitList& others) {
    others.AddAll(*this);
    AddAll(others);
}

void WaitList::Wake() {
    if (IsEmpty()) return;
    WaitList now;
    // Works on a local list, so a task that waits here again isn't resumed twice by this call, and
    // this list may be destroyed meanwhile.
    now.AddAll(*this);
    WaitList* outer = std::exchange(resuming, &now);
    while (!now.IsEmpty()) {
        auto* task = static_cast<TaskCore*>(now.links_.next);
        task->Unlink();
        task->Resume();
    }
    resuming = outer;
}

void ResumeQueued() { QueuedTasks().Wake(); }

void TaskState::Release() {
    if (--holders_ > 0) return;
    // Only the last holder can know that nobody received the error. It is rethrown here to make it
    // the current exception for the log.
    if (error_ && !wasRethrown_) {
        try {
            std::rethrow_exception(error_);
        } catch (...) {
            LogCurrentException(where_.line() ? LocationText(where_) : "a failed promise that no task awaited");
        }
    }
    delete this;
}

void TaskState::Stop() {
    if (core_) core_->Drop();
}

void TaskState::EndAndWake(Status end) {
    if (status != Running) return;
    // Set before waking, since the resumed tasks read it in ThrowUnlessDone().
    status = end;
    waiting.Wake();
}

void TaskState::FailAndWake(std::exception_ptr error) {
    if (status != Running) return;
    error_ = std::move(error);
    EndAndWake(Failed);
}

void TaskState::DropAndResumeLater() {
    if (status != Running) return;
    status = Dropped;
    QueuedTasks().AddAll(waiting);
}

void TaskState::ThrowUnlessDone() {
    if (status == Dropped) throw Cancelled();
    if (status == Failed) {
        wasRethrown_ = true;
        std::rethrow_exception(error_);
    }
}

TaskCore::TaskCore(const Owner& owner, TaskState* state) : state_(state), owner_(owner.GetLife()) {
    AssertMainThread();
    state->core_ = this;
    // A task of a destroyed owner runs only up to its first wait.
    if (!owner_.StillExists()) {
        dropped_ = true;
        return;
    }
    auto& first = const_cast<Owner&>(owner).tasks_;
    nextOfOwner_ = first;
    // Pointing to the pointer lets LeaveOwner() remove the first task like any other.
    linkInOwner_ = &first;
    if (first) first->linkInOwner_ = &nextOfOwner_;
    first = this;
}

void TaskCore::LeaveOwner() {
    if (!linkInOwner_) return;
    *linkInOwner_ = nextOfOwner_;
    if (nextOfOwner_) nextOfOwner_->linkInOwner_ = linkInOwner_;
    linkInOwner_ = nullptr;
}

void TaskCore::Drop() {
    LeaveOwner();
    dropped_ = true;
    // A running coroutine can't be destroyed here, so BeginWait() ends it at its next wait.
    if (!running_) End();
}

bool TaskCore::BeginWait() {
    running_ = false;
    if (!dropped_) return true;
    End();
    return false;
}

void TaskCore::Resume() {
    if (!owner_.StillExists()) return;  // about to be dropped
    running_ = true;
    handle_.resume();
}

void TaskCore::ResumeLater() { QueuedTasks().Add(*this); }

// Destroying the coroutine's locals runs game code, which may even complete what this task waits for. So the task
// leaves all lists first.
void TaskCore::End() {
    Unlink();
    // Kept in a local, since destroy() also frees this object. With core_ null, a Stop() called by
    // a destructor does nothing.
    TaskState* state = std::exchange(state_, nullptr);
    state->core_ = nullptr;
    state->DropAndResumeLater();
    handle_.destroy();
    state->Release();
}

// Called once the coroutine is suspended for the last time, so it may be destroyed here. Its
// locals are gone before any awaiting task resumes.
void TaskCore::Finish() noexcept {
    LeaveOwner();
    TaskState* state = std::exchange(state_, nullptr);
    state->core_ = nullptr;
    state->status = end_;
    handle_.destroy();
    if (resuming) resuming->AddAllFirst(state->waiting);
    state->Release();
}

void TaskCore::unhandled_exception() noexcept {
    try {
        throw;
    } catch (const Cancelled&) {
        // Cancellation thus passes on to the awaiting tasks without being logged as an error.
        end_ = TaskState::Dropped;
    } catch (...) {
        end_ = TaskState::Failed;
        state_->error_ = std::current_exception();
        state_->where_ = where_;
    }
}

void WaitForTask(TaskCore& task, TaskState* awaited) {
    // `awaited` is null for an empty Task, but only a dropped task gets here with one, and
    // BeginWait() then returns false.
    if (task.BeginWait()) awaited->waiting.Add(task);
}

void WaitForTaskOrAlarm(TaskCore& task, TaskState* awaited, double seconds, Alarm& alarm) {
    if (!task.BeginWait()) return;
    awaited->waiting.Add(task);
    alarm.Set(Clock::Real, seconds, task);
}

std::vector<std::string> WaitingTasks() {
    std::vector<std::string> tasks;
    for (Owner* owner : AllOwners()) {
        // Lists the newest task of each owner first, as the constructor inserts at the front.
        for (TaskCore* task = owner->tasks_; task; task = task->nextOfOwner_) {
            tasks.push_back(fmt::format("{} in {}", owner->ToString(), LocationText(task->where_)));
        }
    }
    return tasks;
}

}  // namespace pond
