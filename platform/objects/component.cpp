/*
 * Turns changes of a component's state into handler calls. SetEnabled and the host both end in
 * FollowActivity, which compares the wanted state with `active_` and calls a handler only when
 * they differ. Each handler runs inside a catch-all, so one that throws can't stop its caller.
 */
#include "platform/objects/component.h"

#include <fmt/format.h>

#include "platform/base/log.h"
#include "platform/objects/frame_handlers.h"
#include "platform/objects/object.h"

namespace pond {

std::string Component::ToString() const {
    return host_ ? fmt::format("{} '{}'", Owner::ToString(), host_->Name()) : Owner::ToString();
}

void Component::SetEnabled(bool enabled) {
    if (enabled_ == enabled) return;
    enabled_ = enabled;
    FollowActivity();
}

void Component::CallHandler(void (Component::*handler)(), const char* name) {
    try {
        (this->*handler)();
    } catch (...) {
        LogCurrentException(fmt::format("{}: {}", ToString(), name), this);
    }
}

void Component::CallHandler(void (Component::*handler)(bool), bool value, const char* name) {
    try {
        (this->*handler)(value);
    } catch (...) {
        LogCurrentException(fmt::format("{}: {}", ToString(), name), this);
    }
}

void Component::Create() {
    if (created_ || IsEnding()) return;
    created_ = true;
    CallHandler(&Component::OnCreated, "created");
}

void Component::FollowActivity() {
    // The order matters: `host_` may still be null until `created_` is true, for example when a
    // constructor calls SetEnabled.
    const bool wanted = created_ && enabled_ && host_->IsActiveInHierarchy() && !IsEnding();
    if (wanted == active_) return;
    // Stored before the handler runs, so a handler that calls SetEnabled(false) finds the new
    // state and gets its OnDisabled.
    active_ = wanted;
    if (wanted) {
        TheFrameHandlers().Add(*this);
        CallHandler(&Component::OnEnabled, "enabled");
    } else {
        CallHandler(&Component::OnDisabled, "disabled");
    }
}

void Component::OnEnding() { FollowActivity(); }

void Component::OnLeave() {
    TheFrameHandlers().Remove(*this);
    if (!host_->IsEnding()) host_->Detach(*this);
}

void Component::OnEnded() {
    // The local reference keeps the component alive until OnDestroyed has returned.
    const auto self = std::move(self_);
    CallHandler(&Component::OnDestroyed, "destroyed");
}

}  // namespace pond
