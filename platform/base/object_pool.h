// A thread-safe pool of objects that are often needed for a short time.
//     ObjectPool<std::string> texts([] { return std::make_unique<std::string>(); },
//                                   [](std::string& text) { text.clear(); });
//     auto text = texts.Get();
//     texts.Return(std::move(text));
#pragma once
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

#include "platform/base/namespace.h"

namespace pond {

template <class T>
class ObjectPool {
  public:
    using Object = std::unique_ptr<T>;
    // `onReturn` resets returned objects. `count` objects are created immediately, others when the pool is empty.
    explicit ObjectPool(std::function<Object()> make, std::function<void(T&)> onReturn = {}, int count = 0)
        : make_(std::move(make)), onReturn_(std::move(onReturn)) {
        while (count-- > 0) idle_.push_back(make_());
    }

    Object Get() {
        {
            const std::lock_guard lock(mutex_);
            if (!idle_.empty()) {
                Object object = std::move(idle_.back());
                idle_.pop_back();
                return object;
            }
        }
        return make_();
    }
    void Return(Object object) {
        if (onReturn_) onReturn_(*object);
        const std::lock_guard lock(mutex_);
        idle_.push_back(std::move(object));
    }

  private:
    const std::function<Object()> make_;
    const std::function<void(T&)> onReturn_;
    std::mutex mutex_;
    std::vector<Object> idle_;
};

}  // namespace pond
