// The windows manager: the stack of open windows on the canvas of the scene "ui_windows".
#pragma once
#include <deque>

#include "engine/core/container.h"
#include "engine/resources/load_task.h"
#include "engine/ui/windows/pending_windows.h"
#include "engine/ui/windows/windows_manager.h"
#include "platform/base/animations.h"

namespace DeduzUrazod {

class IScenesManager;
class LocationScene;

// The shade below the topmost window. It catches what the player does beside that.
class BackPanel final : public Component {
  public:
    float DefaultAlpha() const { return defaultAlpha_; }
    float Alpha() const { return alpha_; }  // to which it fades
    void SetAlpha(float alpha);
    void Hide();  // it fades away and catches nothing more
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

// On the canvas of the windows: hands it to the manager, whichever of the two is there first, and lets that see the back
// key before all others.
class WindowsManagerObjHelper final : public Component, public UpdateHandler {
  public:
    BackPanel& GetBackPanel() const { return *backPanel_; }
    Object& Windows() const { return *windows_; }  // with the shade among them
    Event<> OnFrame;                               // before all others hear of keys
    Event<> OnGoing;
    int ExecutionOrder() const override { return -100; }
    static void Describe();

  protected:
    void OnCreated() override;
    void OnUpdate() override { OnFrame.Raise(); }
    void OnDisabled() override { OnGoing.Raise(); }

  private:
    Ref<BackPanel> backPanel_;
    Ref<Object> windows_;
};

class WindowsManager final : public Owner, public IWindowsManager, public IDisposable {
  public:
    WindowsManager();
    void SetLayer(WindowsManagerObjHelper& layer);
    void Dispose() override { DestroyAllWindows(); }

    bool TryShowWindow() override;
    void SetWindowPriority(const std::string& name, int priority) override { pending_.SetPriority(name, priority); }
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
    int LastWindowId() const override { return windows_.empty() ? 0 : windows_.back().window->Id(); }
    Object* Layer() const override { return layer_ ? &layer_->Windows() : nullptr; }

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
        double since = 0;  // when it was opened, or that finger came last
    };
    using Place = std::vector<Opened>::iterator;

    Ref<WindowAbstract> OpenFrom(const std::string& name, const Template& file,
                                 const Action<WindowAbstract&>& initialize, bool isPopUp);
    void CloseAt(Place place);
    static void Release(const Opened& opened);
    Place Find(int id);  // with an error line when there is none
    void ClosePopUp();
    void FollowWindows();
    void ShadeTop();
    static std::string SceneNow();
    void FollowPause(IScenesManager& scenes);
    static void GiveBackFocus(IScenesManager& scenes);
    void FailFatally(const std::string& name);

    void HandleBackKey();
    void OnTouch(const Touch& touch);
    void OnTapOutside(const Touch& touch);
    bool IsTop(int id) const { return !windows_.empty() && windows_.back().window->Id() == id; }
    bool TopClosesOutside() const;

    Ref<WindowsManagerObjHelper> layer_;
    PendingWindows pending_;
    std::vector<Opened> windows_;  // the topmost last
    int lastId_ = 0;
    std::deque<std::string> lastNames_;  // of the last ten that were opened, the newest last
    bool holdsFocus_ = false;
    Ref<LocationScene> paused_;
    int finger_ = -1, pressedWindow_ = -1;  // which went down, and on what
    bool hasMoved_ = false;
};

}  // namespace DeduzUrazod
