// The implementation of IWindowsManager: the stack of open windows on the canvas of the scene "ui_windows".
#pragma once
#include <deque>
#include <string>
#include <vector>

#include "engine/core/container.h"
#include "engine/resources/load_task.h"
#include "engine/ui/windows/pending_windows.h"
#include "engine/ui/windows/windows_manager.h"
#include "platform/base/animations.h"

namespace DeduzUrazod {

class IScenesManager;
class LocationScene;

// The shade below the topmost window. It catches all touches outside that window.
class BackPanel final : public Component {
  public:
    float DefaultAlpha() const { return defaultAlpha_; }
    float Alpha() const { return alpha_; }  // the value that it fades to
    void SetAlpha(float alpha);
    void Hide();  // fades out and lets touches pass
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    Group& TheGroup() const { return *Host().Get<Group>(); }
    void FadeTo(float alpha);

    float defaultAlpha_ = 1, alpha_ = 0;
    bool isLeaving_ = false;
    int fading_ = 0;
    Animations animations_{*this};
};

// On the canvas of the windows: registers the canvas with the manager, whichever of the two is created first, and lets
// the manager handle the back key before everything else.
class WindowsManagerObjHelper final : public Component, public UpdateHandler {
  public:
    BackPanel& GetBackPanel() const { return *backPanel_; }
    Object& Windows() const { return *windows_; }  // includes the shade
    Event<> OnFrame;                               // before anything else handles keys
    Event<> OnLayerDisabled;
    int ExecutionOrder() const override { return -100; }
    static void Describe();

  protected:
    void OnCreated() override;
    void OnUpdate() override { OnFrame.Raise(); }
    void OnDisabled() override { OnLayerDisabled.Raise(); }

  private:
    Ref<BackPanel> backPanel_;
    Ref<Object> windows_;
};

class WindowsManager final : public Owner, public IWindowsManager, public IDisposable {
  public:
    WindowsManager();
    void SetLayer(WindowsManagerObjHelper& layer);
    // The component that animates windows whose template has no IWindowAnimator.
    template <class T>
    void RegisterAnimator() {
        animator_ = &typeOf<T>;
    }
    void Dispose() override { DestroyAllWindows(); }

    bool TryShowWindow() override;
    void SetWindowPriority(const std::string& name, int priority) override;
    bool IsWindowInQueue(const std::string& name) const override { return pending_.Has(name); }
    bool RemoveWindowFromQueue(const std::string& name) override { return pending_.Remove(name); }
    void PushWindow(const std::string& name, const Arguments& arguments) override;
    void PushWindowInScenes(const std::string& name, const Scenes& scenes, const Arguments& arguments) override;
    void PushWindowExcludeScenes(const std::string& name, const Scenes& scenes, const Arguments& arguments) override;

    Ref<WindowAbstract> OpenWith(const std::string& name, const Action<WindowAbstract&>& initialize,
                                 bool isPopUp) override;
    Ref<WindowAbstract> GetWindow(const std::string& name) const override;
    std::vector<Ref<WindowAbstract>> GetWindows(const std::string& name) const override;
    void DestroyAllWindows() override;
    bool IsModalWindowOpened() const override;
    bool IsPlayerBusy() const override;
    int LastWindowId() const override { return windows_.empty() ? 0 : windows_.back().window->Id(); }
    Object* Layer() const override { return layer_ ? &layer_->Windows() : nullptr; }
    BackPanel* Shade() const override { return layer_ ? &layer_->GetBackPanel() : nullptr; }
    void DisableBackClicks(bool areDisabled) override { areBackClicksDisabled_ = areDisabled; }

    void SetBackAlpha(float alpha) override;
    bool IsBackRaycastEnabled() const override;
    void OnStartsClosing(WindowAbstract& window) override;
    void CloseWindowById(int id) override;
    void BringWindowToFront(int id) override;

  private:
    struct Opened {
        Ref<WindowAbstract> window;
        std::vector<ResourceLoadTask> resources;
        float backAlpha = 1;  // of the shade below it
        bool isPopUp = false;
        double since = 0;  // when it was opened
    };
    using Iterator = std::vector<Opened>::iterator;

    Ref<WindowAbstract> OpenFrom(const std::string& name, const Template& file,
                                 const Action<WindowAbstract&>& initialize, bool isPopUp);
    void CloseAt(Iterator it);
    static void Release(const Opened& opened);
    Iterator Find(int id);  // logs an error if there is none
    void ClosePopUp();
    void UpdateForOpenWindows();
    void PlaceShade();
    static std::string SceneNow();
    void UpdatePause(IScenesManager& scenes);
    static void GiveBackFocus(IScenesManager& scenes);
    void FailFatally(const std::string& name);

    void HandleBackKey();
    void OnTouch(const Touch& touch);
    void OnTapOutside(const Touch& touch);
    bool IsTop(int id) const { return !windows_.empty() && windows_.back().window->Id() == id; }
    bool TopClosesOutside() const;

    const Type* animator_ = nullptr;
    Ref<WindowsManagerObjHelper> layer_;
    PendingWindows pending_;
    std::vector<Opened> windows_;  // topmost last
    int lastId_ = 0;
    std::deque<std::string> lastNames_;  // the last ten windows that were opened, newest last
    bool holdsFocus_ = false;
    Ref<LocationScene> paused_;
    int finger_ = -1, pressedWindow_ = -1;  // the tracked finger, and the window that it went down on
    bool hasMoved_ = false;
    bool areBackClicksDisabled_ = false;
};

}  // namespace DeduzUrazod
