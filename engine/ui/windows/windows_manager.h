// Opens windows by the name of their class, from anywhere:
//
//     Open<WinShop>(offers);                        // C++ that knows the class: calls its Initialize(offers)
//     Open("WinShop", {offers});                    // from modules that can't include it, scripts, or stored data
//     button{ "btnShop", OpensWindow{ window = "WinShop" } }    -- in a template
//
// All windows are in a stack on one layer above the scenes. The topmost one receives touches, the back key and taps
// outside; the others wait below the shade. A popup is small, has no shade, and closes as soon as anything else opens.
#pragma once
#include <string>
#include <vector>

#include "engine/ui/windows/window_abstract.h"
#include "platform/types/types.h"

namespace DeduzUrazod {

class BackPanel;

// Windows that wait until no other window is open and a suitable scene is shown. The one with the highest priority
// opens first. Only TryShowWindow() opens them.
class IWindowsQueue {
  public:
    virtual ~IWindowsQueue() = default;
    // Opens at most one window. Returns false if none may open now.
    virtual bool TryShowWindow() = 0;
    virtual void SetWindowPriority(const std::string& name, int priority) = 0;  // default: 0; applies to later pushes
    virtual bool IsWindowInQueue(const std::string& name) const = 0;
    virtual bool RemoveWindowFromQueue(const std::string& name) = 0;  // all with that name

    using Arguments = std::vector<Value>;
    using Scenes = std::vector<std::string>;
    virtual void PushWindow(const std::string& name, const Arguments& arguments = {}) = 0;
    virtual void PushWindowInScenes(const std::string& name, const Scenes& scenes, const Arguments& arguments = {}) = 0;
    virtual void PushWindowExcludeScenes(const std::string& name, const Scenes& scenes,
                                         const Arguments& arguments = {}) = 0;
    // Does nothing if a window with that name is already queued. Without scenes, the window may open in all of them.
    void PushWindowOnce(const std::string& name, const Arguments& arguments = {}, const Scenes& scenes = {});
};

class IWindowsManager : public IWindowsQueue {
  public:
    // `initialize` passes the window its content. Returns null if the window can't be opened, and logs the reason. If
    // the window itself throws, the game restarts.
    virtual Ref<WindowAbstract> OpenWith(const std::string& name, const Action<WindowAbstract&>& initialize,
                                         bool isPopUp = false) = 0;
    Ref<WindowAbstract> OpenWindow(const std::string& name, const Arguments& arguments = {});
    Ref<WindowAbstract> OpenQueuedWindow(const std::string& name,
                                         const Arguments& arguments);  // also removes it from the queue
    Ref<WindowAbstract> OpenWindowPopUp(const std::string& name, const Arguments& arguments = {});

    virtual Ref<WindowAbstract> GetWindow(const std::string& name) const = 0;                // topmost with that name
    virtual std::vector<Ref<WindowAbstract>> GetWindows(const std::string& name) const = 0;  // topmost first
    virtual void DestroyAllWindows() = 0;  // without animation or OnClosed; tasks that await a result are cancelled
    virtual bool IsModalWindowOpened() const = 0;
    // Whether a window that the player doesn't expect would interrupt them, cover another one, or open unseen.
    virtual bool IsPlayerBusy() const = 0;
    virtual int LastWindowId() const = 0;  // of the topmost window; 0 if there is none
    virtual Object* Layer() const = 0;     // their parent; null before the scene "ui_windows" is loaded
    virtual BackPanel* Shade() const = 0;  // the panel behind the topmost window; null as above
    // Until the next window closes, taps outside a window don't close it.
    virtual void DisableBackClicks(bool areDisabled) = 0;
    void SendAnalyticsEvent(const std::string& event, const std::string& window) const;

    Event<Ref<WindowAbstract>> OnOpenWindowEvent, OnCloseWindowEvent;
    Event<> OnWindowsChanged;  // raised after every change of the open windows, even if all were destroyed

    // --- For windows
    virtual void SetBackAlpha(float alpha) = 0;  // opacity of the shade below the window that is opening
    virtual bool IsBackRaycastEnabled() const = 0;
    virtual void OnStartsClosing(WindowAbstract& window) = 0;
    virtual void CloseWindowById(int id) = 0;
    virtual void BringWindowToFront(int id) = 0;
    static void Describe();
};

std::string WindowNameOf(const Type& window);
Ref<WindowAbstract> OpenWindowWith(const std::string& name, const Action<WindowAbstract&>& initialize, bool isPopUp);

template <class T, class... A>
Ref<T> OpenAs(bool isPopUp, A&&... arguments) {
    const auto opened = OpenWindowWith(WindowNameOf(typeOf<T>), [&](WindowAbstract& window) {
        dynamic_cast<T&>(window).Initialize(std::forward<A>(arguments)...);
    }, isPopUp);
    return dynamic_cast<T*>(opened.Get());
}
template <class T, class... A>
Ref<T> Open(A&&... arguments) {
    return OpenAs<T>(false, std::forward<A>(arguments)...);
}
template <class T, class... A>
Ref<T> OpenPopUp(A&&... arguments) {
    return OpenAs<T>(true, std::forward<A>(arguments)...);
}
Ref<WindowAbstract> Open(const std::string& name, const std::vector<Value>& arguments = {});

}  // namespace DeduzUrazod
