// Opens windows by the name of their class, from anywhere:
//
//     Open<WinShop>(offers);                        // C++ that knows the class: it calls its Initialize(offers)
//     Open("WinShop", {offers});                    // from a room above it, from scripts, from what was stored
//     button{ "btnShop", OpensWindow{ window = "WinShop" } }    -- in a template
//
// One layer above all scenes holds them in a stack. The top one hears the player, the back key and a tap beside it; the
// others wait below the shade. A popup is small, casts no shade, and goes as soon as anything else opens.
#pragma once
#include "engine/ui/windows/window_abstract.h"
#include "platform/types/types.h"

namespace DeduzUrazod {

// Windows that wait for a quiet moment: no other window is open, and the right scene is shown. The one with the highest
// priority comes first. Nobody opens them but TryShowWindow.
class IWindowsQueue {
  public:
    virtual ~IWindowsQueue() = default;
    // Opens at most one. False when none may come now.
    virtual bool TryShowWindow() = 0;
    virtual void SetWindowPriority(const std::string& name, int priority) = 0;  // 0 for all others; for later pushes
    virtual bool IsWindowInQueue(const std::string& name) const = 0;
    virtual bool RemoveWindowFromQueue(const std::string& name) = 0;  // all of that name

    using Arguments = std::vector<Value>;
    using Scenes = std::vector<std::string>;
    virtual void PushWindow(const std::string& name, const Arguments& arguments = {}) = 0;
    virtual void PushWindowInScenes(const std::string& name, const Scenes& scenes, const Arguments& arguments = {}) = 0;
    virtual void PushWindowExcludeScenes(const std::string& name, const Scenes& scenes,
                                         const Arguments& arguments = {}) = 0;
    // Unless one of that name waits already. Without scenes, in all.
    void PushWindowOnce(const std::string& name, const Arguments& arguments = {}, const Scenes& scenes = {});
};

class IWindowsManager : public IWindowsQueue {
  public:
    // `initialize` gives the window what it shows. Empty when it can't be opened: an error line says why, and after a
    // failure in the window itself the game restarts.
    virtual Ref<WindowAbstract> OpenWith(const std::string& name, const Action<WindowAbstract&>& initialize,
                                         bool isPopUp = false) = 0;
    Ref<WindowAbstract> OpenWindow(const std::string& name, const Arguments& arguments = {});
    Ref<WindowAbstract> OpenWaitingWindow(const std::string& name,
                                          const Arguments& arguments);  // leaves the queue, too
    Ref<WindowAbstract> OpenWindowPopUp(const std::string& name, const Arguments& arguments = {});

    virtual Ref<WindowAbstract> GetWindow(const std::string& name) const = 0;                // the topmost of that name
    virtual std::vector<Ref<WindowAbstract>> GetWindows(const std::string& name) const = 0;  // the topmost first
    virtual void DestroyAllWindows() = 0;  // without movement; nobody is told but those who wait for an answer
    virtual bool IsModalWindowOpened() const = 0;
    virtual int LastWindowId() const = 0;  // of the topmost; 0 without any
    virtual Object* Layer() const = 0;     // in which they lie; null before the scene "ui_windows" is there
    void SendAnalyticsEvent(const std::string& event, const std::string& window) const;

    Event<Ref<WindowAbstract>> OnOpenWindowEvent, OnCloseWindowEvent;
    Event<> OnWindowsChanged;  // others are open now, however that came: also when all were destroyed

    // --- For windows
    virtual void SetBackAlpha(float alpha) = 0;  // how dark the shade is below the window that is opening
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
