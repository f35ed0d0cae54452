/*
 * Drives the frame phases over lists of component pointers that handlers may change at any moment.
 * A component waits in `pending_`, moves to `starting_` for its focus and first update, and then,
 * if it is an UpdateHandler, passes through `added_` into the sorted `running_`. Loops go by index
 * and removal leaves nulls, so positions hold while handlers run. Focus, pause and quit walk the
 * loaded scenes instead, because a started component without updates is in none of the lists.
 */
#include "platform/objects/frame_handlers.h"

#include "platform/base/log.h"
#include "platform/objects/gathered.h"
#include "platform/objects/object.h"
#include "platform/objects/scenes.h"

namespace pond {

namespace {

int OrderOf(const Component* component) { return component ? component->ExecutionOrder() : 0; }

void CallUpdate(const Component& component, UpdateHandler& handler, void (UpdateHandler::*update)(), const char* name) {
    try {
        (handler.*update)();
    } catch (...) {
        LogCurrentException(fmt::format("{}: {}", component.ToString(), name), &component);
    }
}

}  // namespace

FrameHandlers& TheFrameHandlers() {
    // Never freed, so components destroyed while the program exits can still reach it.
    static FrameHandlers& handlers = *new FrameHandlers;
    return handlers;
}

void FrameHandlers::Add(Component& component) {
    // `listed_` keeps a component from being entered twice. One that has started and has no
    // UpdateHandler needs no further calls.
    if (component.listed_ || (component.started_ && !component.updates_)) return;
    component.listed_ = true;
    (component.started_ ? added_ : pending_).push_back(&component);
}

void FrameHandlers::Remove(Component& component) {
    if (!component.listed_) return;
    component.listed_ = false;
    for (auto* list : {&pending_, &starting_, &added_, &running_}) {
        std::ranges::replace(*list, &component, nullptr);
    }
}

void FrameHandlers::RunFirstUpdates() {
    if (!starting_.empty()) return;  // a frame inside a frame: the outer one continues with them
    // Components activated by these handlers form another round. Order holds within a round: one
    // of order -1 activated by one of order 5 still waits for the rest of the current round.
    while (!pending_.empty()) {
        starting_.swap(pending_);
        std::erase(starting_, nullptr);
        SortByOrder(starting_);
        for (size_t i = 0; i < starting_.size(); ++i) {
            if (!starting_[i]) continue;
            Component& component = *std::exchange(starting_[i], nullptr);
            // Cleared before Start, which may list the component again. One that was switched off
            // while waiting drops out here and returns to `pending_` when next activated.
            component.listed_ = false;
            if (component.active_) Start(component);
        }
        starting_.clear();
    }
}

void FrameHandlers::Start(Component& component) {
    // Set before the handlers, so one that switches its component off and on leads to `added_` and
    // not to a second first update.
    component.started_ = true;
    component.updates_ = dynamic_cast<UpdateHandler*>(&component);
    component.CallHandler(&Component::OnFocus, hasFocus_, "focus");
    component.CallHandler(&Component::OnFirstUpdate, "first update");
    if (component.active_) Add(component);
}

// Adds new components to `running_` and removes inactive ones, unless a loop over the list is in progress.
void FrameHandlers::UpdateRunning() {
    // Erasing or inserting now would shift the indices of the loop in progress.
    if (activeLoops_ > 0) return;
    std::erase_if(running_, [](Component* component) {
        if (component && component->active_) return false;
        if (component) component->listed_ = false;
        return true;
    });
    for (Component* component : added_) {
        // A newcomer goes behind its equals: with orders 0, 0, 5, a new 0 lands at index 2.
        if (component) running_.insert(std::ranges::upper_bound(running_, OrderOf(component), {}, OrderOf), component);
    }
    added_.clear();
}

template <class F>
void FrameHandlers::ForEachRunning(F&& call) {
    ++activeLoops_;
    for (size_t i = 0; i < running_.size(); ++i) {
        // Checked right before the call, since an earlier handler may have removed or disabled
        // this one.
        if (running_[i] && running_[i]->active_) call(*running_[i]);
    }
    --activeLoops_;
}

void FrameHandlers::RunEarlyUpdates() {
    UpdateRunning();
    ForEachRunning([](Component& component) {
        if (component.ExecutionOrder() < 0)
            CallUpdate(component, *component.updates_, &UpdateHandler::OnUpdate, "update");
    });
}

void FrameHandlers::RunUpdates() {
    UpdateRunning();
    ForEachRunning([](Component& component) {
        if (component.ExecutionOrder() >= 0)
            CallUpdate(component, *component.updates_, &UpdateHandler::OnUpdate, "update");
    });
}

void FrameHandlers::RunLateUpdates() {
    // `added_` isn't merged here, so a component that started during RunUpdates gets no late
    // update before its first update.
    ForEachRunning([](Component& component) {
        CallUpdate(component, *component.updates_, &UpdateHandler::OnLateUpdate, "late update");
    });
}

template <class F>
void FrameHandlers::ForEachActive(F&& call) {
    // Keeps components destroyed by a handler readable, so that `active_` can be tested below.
    DeferredFrees untilReturn;
    std::vector<Component*> active;
    for (Scene* scene : TheScenes().Loaded()) {
        for (Object* root : scene->Roots()) {
            for (Component* component : root->GetAllInChildren<Component>(Search::ActiveOnly))
                active.push_back(component);
        }
    }
    SortByOrder(active);
    for (Component* component : active) {
        if (component->active_) call(*component);
    }
}

void FrameHandlers::SetFocus(bool focus) {
    // Stored first: components that haven't started are skipped here and receive this value in
    // Start.
    hasFocus_ = focus;
    ForEachActive([focus](Component& component) {
        if (component.started_) component.CallHandler(&Component::OnFocus, focus, "focus");
    });
}

void FrameHandlers::NotifyPause(bool pause) {
    ForEachActive([pause](Component& component) { component.CallHandler(&Component::OnPause, pause, "pause"); });
}

void FrameHandlers::NotifyQuit() {
    ForEachActive([](Component& component) { component.CallHandler(&Component::OnQuit, "quit"); });
}

}  // namespace pond
