// Stands in for owner.h, event.h and action.h until they are there.
#pragma once
#if __has_include("platform/base/owner.h")
#include "platform/base/owner.h"
#else
class Owner {
  public:
    virtual ~Owner() { *stands_ = false; }
    // Refs share this flag, which outlives the owner, so they can be tested without touching the
    // owner's memory.
    std::shared_ptr<bool> stands_ = std::make_shared<bool>(true);
};
template <class T>
class Ref {
  public:
    Ref() = default;
    Ref(T* object) : object_(object) {
        if constexpr (std::is_base_of_v<Owner, T>) {
            if (object) stands_ = object->stands_;
        }
    }
    // For a T that isn't derived from Owner there is no flag, and only the pointer counts.
    explicit operator bool() const { return object_ && (!stands_ || *stands_); }
    T* operator->() const { return object_; }

  private:
    T* object_ = nullptr;
    std::shared_ptr<bool> stands_;
};
#endif
template <class... A>
class Event;
template <class... A>
class Action;
template <class R, class... A>
class Func;
template <class T>
class Task;
