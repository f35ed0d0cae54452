/*
 * Passes requests to open a window by name to the registered IWindowsManager, and describes the
 * queue and the manager for scripts. The opening functions all end in the virtual OpenWith, which
 * takes the window's content as a callback; InitializeWith turns a list of values into such a
 * callback. Nothing here keeps state: the queue and the stack belong to the implementation behind
 * the interfaces.
 */
#include "engine/ui/windows/windows_manager.h"

#include "engine/core/analytics.h"
#include "engine/core/container.h"
#include "engine/ui/windows/window_stack.h"
#include "platform/types/describe.h"
#include "platform/types/description.h"

namespace DeduzUrazod {

// OpenAs passes this result to OpenWith, so it must be the name by which the manager finds the
// window. A class without a description falls back to its type name.
std::string WindowNameOf(const Type& window) {
    return window.description ? std::string(window.description->ShortName()) : TypeName(window);
}

Ref<WindowAbstract> OpenWindowWith(const std::string& name, const Action<WindowAbstract&>& initialize, bool isPopUp) {
    return Container::Get<IWindowsManager>()->OpenWith(name, initialize, isPopUp);
}

Ref<WindowAbstract> Open(const std::string& name, const std::vector<Value>& arguments) {
    return Container::Get<IWindowsManager>()->OpenWindow(name, arguments);
}

namespace {

// The action refers to the caller's vector instead of copying it, so it may only run while that
// vector exists. Keeping it for later would leave a dangling reference.
Action<WindowAbstract&> InitializeWith(const std::vector<Value>& arguments) {
    return [&arguments](WindowAbstract& window) {
        // A cast to void* gives the address of the whole object, which can differ from that of its
        // WindowAbstract part. CallMember gets an untyped pointer together with the dynamic type,
        // so the two must match.
        void* whole = dynamic_cast<void*>(&window);
        CallMember(window.GetType(), whole, "Initialize", arguments);
    };
}

}  // namespace

// Only the name is compared: a second push with other arguments or scenes is dropped too, and the
// first entry stays unchanged.
void IWindowsQueue::PushWindowOnce(const std::string& name, const Arguments& arguments, const Scenes& scenes) {
    if (IsWindowInQueue(name)) return;
    if (scenes.empty())
        PushWindow(name, arguments);
    else
        PushWindowInScenes(name, scenes, arguments);
}

Ref<WindowAbstract> IWindowsManager::OpenWindow(const std::string& name, const Arguments& arguments) {
    return OpenWith(name, InitializeWith(arguments));
}

// The queue entries go first and stay removed even if opening then fails and returns null.
Ref<WindowAbstract> IWindowsManager::OpenQueuedWindow(const std::string& name, const Arguments& arguments) {
    RemoveWindowFromQueue(name);
    return OpenWindow(name, arguments);
}

Ref<WindowAbstract> IWindowsManager::OpenWindowPopUp(const std::string& name, const Arguments& arguments) {
    return OpenWith(name, InitializeWith(arguments), true);
}

void IWindowsManager::SendAnalyticsEvent(const std::string& event, const std::string& window) const {
    // Find is used so that analytics stay optional: without a manager for them, the event is
    // dropped.
    if (const auto analytics = Container::Find<IAnalyticsManager>())
        analytics->Send(AnalyticsEvent(event).AddAttribute("entity_name", window));
}

namespace {

// Scripts may omit the arguments of a window.
using Given = const std::optional<std::vector<Value>>&;
std::vector<Value> OrNone(Given arguments) { return arguments.value_or(std::vector<Value>()); }

void DescribeQueue() {
    using Scenes = const std::vector<std::string>&;
    Class<IWindowsQueue> queue("DeduzUrazod.IWindowsQueue");
    queue.method("TryShowWindow", &IWindowsQueue::TryShowWindow);
    // The delegate may be called long after this method returns, so it holds a Ref and tests it.
    // With an empty Ref it returns false, just as when no window may open.
    queue.method("GetShowDelegate", +[](IWindowsQueue& all) {
        const Ref<IWindowsQueue> queue = &all;
        return Func<bool>([queue] { return queue && queue->TryShowWindow(); });
    });
    queue.method("SetWindowPriority", &IWindowsQueue::SetWindowPriority);
    queue.method("IsWindowInQueue", &IWindowsQueue::IsWindowInQueue);
    queue.method("RemoveWindowFromQueue", &IWindowsQueue::RemoveWindowFromQueue);
    // The plus turns the lambda into a plain function pointer, which works only while it captures
    // nothing. The wrapper exists because the C++ method takes a vector, while a script may give
    // no arguments.
    queue.method("PushWindow", +[](IWindowsQueue& all, const std::string& name, Given arguments) {
        all.PushWindow(name, OrNone(arguments));
    });
    queue.method("PushWindowInScenes",
                 +[](IWindowsQueue& all, const std::string& name, Scenes scenes, Given arguments) {
        all.PushWindowInScenes(name, scenes, OrNone(arguments));
    });
    queue.method("PushWindowInScene",
                 +[](IWindowsQueue& all, const std::string& name, const std::string& scene, Given arguments) {
        // A single scene becomes a list of one, so "map" is passed on as {"map"}.
        all.PushWindowInScenes(name, {scene}, OrNone(arguments));
    });
    queue.method("PushWindowExcludeScenes",
                 +[](IWindowsQueue& all, const std::string& name, Scenes scenes, Given arguments) {
        all.PushWindowExcludeScenes(name, scenes, OrNone(arguments));
    });
    queue.method("PushWindowExcludeScene",
                 +[](IWindowsQueue& all, const std::string& name, const std::string& scene, Given arguments) {
        all.PushWindowExcludeScenes(name, {scene}, OrNone(arguments));
    });
}

}  // namespace

void IWindowsManager::Describe() {
    DescribeQueue();
    Class<IWindowsManager> c("DeduzUrazod.IWindowsManager");
    c.bases<IWindowsQueue>();
    // Both names run the same function, so scripts can use either.
    for (const char* name : {"OpenWindow", "OpenWindowLua"}) {
        c.method(name, +[](IWindowsManager& all, const std::string& window, Given arguments) {
            return all.OpenWindow(window, OrNone(arguments));
        });
    }
    c.method("OpenWindowPopUp", +[](IWindowsManager& all, const std::string& name, Given arguments) {
        return all.OpenWindowPopUp(name, OrNone(arguments));
    });
    c.method("GetWindow", &IWindowsManager::GetWindow);
    c.method("GetWindows", &IWindowsManager::GetWindows);
    c.method("DestroyAllWindows", &IWindowsManager::DestroyAllWindows);
    c.method("IsModalWindowOpened", &IWindowsManager::IsModalWindowOpened);
    c.method("IsPlayerBusy", &IWindowsManager::IsPlayerBusy);
    c.method("IsBackRaycastEnabled", &IWindowsManager::IsBackRaycastEnabled);
    // Scripts give the opacity as an integer from 0 to 255: 51 becomes 0.2 and 255 becomes 1. The
    // cast comes before the division, since integer division would turn every value from 0 to 254
    // into 0.
    c.method("SetBackAlpha",
             +[](IWindowsManager& all, int alpha) { all.SetBackAlpha(static_cast<float>(alpha) / 255); });
    c.method("DisableBackClicks", &IWindowsManager::DisableBackClicks);
    c.method("CloseWindowById", &IWindowsManager::CloseWindowById);
    c.method("BringWindowToFront", &IWindowsManager::BringWindowToFront);
    c.method("SendAnalyticsEvent", &IWindowsManager::SendAnalyticsEvent);
    c.property("LastWindowId", &IWindowsManager::LastWindowId);
    c.property("ContentRoot", &IWindowsManager::Layer);
    c.property("CanvasRectTransform", &IWindowsManager::Layer);
    // Searches from the layer through its parents, and gives null while there is no layer.
    c.property("Canvas", +[](const IWindowsManager& all) {
        return Ref<Canvas>(all.Layer() ? all.Layer()->GetInParents<Canvas>() : nullptr);
    });
    c.property("BackPanel", &IWindowsManager::Shade);
    c.field("OnOpenWindowEvent", &IWindowsManager::OnOpenWindowEvent);
    c.field("OnCloseWindowEvent", &IWindowsManager::OnCloseWindowEvent);
}

}  // namespace DeduzUrazod
