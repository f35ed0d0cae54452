/*
 * Keeps callbacks by name in one shared map, in an object made on first use and dropped at the end
 * of each run. Native code and scripts both register through Add(), and CallAction() looks the
 * name up in the same map.
 */
#include "engine/core/handlers_holder.h"

#include "engine/core/run_end.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

static std::shared_ptr<HandlersHolder> instance;
static const AtRunEnd cleanup(RunEnd::AfterServices, &HandlersHolder::DestroyObject);

HandlersHolder& HandlersHolder::Instance() {
    if (!instance) instance = Make<HandlersHolder>();
    return *instance;
}

void HandlersHolder::DestroyObject() { instance.reset(); }

void HandlersHolder::Add(const std::string& name, const Handler& handler) {
    // A new name gets an empty Action<> here, which can't be called, so it takes the same path as
    // a name whose owner is gone: both are simply overwritten.
    Handler& held = handlers_[name];
    if (std::visit([](const AnyAction& earlier) { return earlier.CanBeCalled(); }, held))
        return LogError("Handler with name '{}' already exists!", name);
    held = handler;
}

void HandlersHolder::RemoveHandler(const std::string& name) {
    if (!handlers_.erase(name)) LogError("Handler with name '{}' is not exists!", name);
}

void HandlersHolder::Describe() {
    Class<HandlersHolder> c("DeduzUrazod.HandlersHolder");
    c.staticProperty("Instance", +[] { return Ref<HandlersHolder>(&Instance()); });
    // Scripts register with two Values, the one form that CallAction() accepts for no, one or two
    // ints.
    c.method("AddHandler", &HandlersHolder::AddHandler<Value, Value>);
    c.method("RemoveHandler", &HandlersHolder::RemoveHandler);
    c.method("CallAction", &HandlersHolder::CallAction<>);
    c.method("CallAction", &HandlersHolder::CallAction<int>);
    c.method("CallAction", &HandlersHolder::CallAction<int, int>);
}

}  // namespace DeduzUrazod
