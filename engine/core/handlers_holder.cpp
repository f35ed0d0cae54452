#include "engine/core/handlers_holder.h"

#include "platform/base/log.h"

namespace DeduzUrazod {

static std::unique_ptr<HandlersHolder> instance;

HandlersHolder& HandlersHolder::Instance() {
    if (!instance) instance = std::make_unique<HandlersHolder>();
    return *instance;
}

void HandlersHolder::DestroyObject() { instance.reset(); }

void HandlersHolder::AddHandler(const std::string& name, Handler handler) {
    if (!handlers_.emplace(name, std::move(handler)).second)
        LogError("Handler with name '" + name + "' already exists!");
}

void HandlersHolder::RemoveHandler(const std::string& name) {
    if (!handlers_.erase(name)) LogError("Handler with name '" + name + "' is not exists!");
}

}  // namespace DeduzUrazod
