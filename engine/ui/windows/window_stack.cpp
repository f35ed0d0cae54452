#include "engine/ui/windows/window_stack.h"

#include "engine/core/app_main.h"
#include "engine/core/loading_screens.h"
#include "engine/core/message_boxes.h"
#include "engine/scenes/location_scene.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/scenes/touch/input_manager.h"
#include "engine/texts/locale_manager.h"
#include "platform/app/app.h"
#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/objects/template.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

// --- Shade and canvas

void BackPanel::OnCreated() {
    defaultAlpha_ = TheGroup().Alpha();
    TheGroup().SetAlpha(0);
    Host().SetActive(false);
}

void BackPanel::SetAlpha(float alpha) {
    isLeaving_ = false;
    TheGroup().SetTakesPointer(true);
    Host().SetActive(true);
    FadeTo(alpha);
}

// If another window opens soon, the shade fades from its current opacity.
void BackPanel::Hide() {
    isLeaving_ = true;
    TheGroup().SetTakesPointer(false);
    FadeTo(0);
    if (TheGroup().Alpha() == 0) Host().SetActive(false);
}

void BackPanel::FadeTo(float alpha) {
    if (std::exchange(alpha_, alpha) == alpha) return;
    animations_.Cancel(fading_);
    const Ref<Group> group = &TheGroup();
    Tween fading{.seconds = 0.15f, .target = group};
    fading.step = [group, from = group->Alpha(), alpha](float t) { group->SetAlpha(Lerp(from, alpha, t)); };
    fading_ = animations_.Register(fading, {*this, [this](bool forced) {
        if (!forced && isLeaving_) Host().SetActive(false);
    }});
}

void BackPanel::Describe() {
    Class<BackPanel> c("DeduzUrazod.BackPanel");
    c.bases<Component>();
    c.property("Alpha", &BackPanel::Alpha, &BackPanel::FadeTo);
    c.property("IsAlphaLow", +[](const BackPanel& panel) { return panel.alpha_ < panel.defaultAlpha_; });
    c.method("ResetAlphaToDefault", +[](BackPanel& panel) { panel.FadeTo(panel.defaultAlpha_); });
}

void WindowsManagerObjHelper::OnCreated() {
    Container::CallOnRegister<IWindowsManager>({*this, [this](std::shared_ptr<IWindowsManager> manager) {
        if (auto* windows = dynamic_cast<WindowsManager*>(manager.get())) windows->SetLayer(*this);
    }});
}

void WindowsManagerObjHelper::Describe() {
    Class<WindowsManagerObjHelper> c("DeduzUrazod.WindowsManagerObjHelper");
    c.bases<Component>();
    c.parts<&WindowsManagerObjHelper::backPanel_, &WindowsManagerObjHelper::windows_>();
}

WindowsManager::WindowsManager() { TheInput().OnTouch.Add(*this, &WindowsManager::OnTouch); }

void WindowsManager::SetLayer(WindowsManagerObjHelper& layer) {
    layer_ = &layer;
    layer.OnFrame.Add(*this, &WindowsManager::HandleBackKey);
    layer.OnLayerDisabled.Add(*this, [this] {
        layer_ = nullptr;
        DestroyAllWindows();
    });
}

// --- Opening

static bool HasTemplate(const std::string& window) {
    if (Template::Exists(app::TheContent().WindowPath(window))) return true;
    LogError("Can't get prefab path for window '{}'", window);
    return false;
}

Ref<WindowAbstract> WindowsManager::OpenWith(const std::string& name, const Action<WindowAbstract&>& initialize,
                                             bool isPopUp) {
    LogInfo("Trying to open '{}' window", name);
    if (!layer_) {
        LogError("Can't open '{}': The window layer doesn't exist yet", name);
        return nullptr;
    }
    const auto file = HasTemplate(name) ? Template::Load(app::TheContent().WindowPath(name)) : nullptr;
    if (!file) return nullptr;
    if (!file->Root().Get<WindowAbstract>()) {
        LogError("The template '{}' has no window component", name);
        return nullptr;
    }
    try {
        return OpenFrom(name, *file, initialize, isPopUp);
    } catch (...) {
        LogCurrentException(name);
    }
    FailFatally(name);
    return nullptr;
}

Ref<WindowAbstract> WindowsManager::OpenFrom(const std::string& name, const Template& file,
                                             const Action<WindowAbstract&>& initialize, bool isPopUp) {
    ClosePopUp();
    Opened opened{.backAlpha = layer_->GetBackPanel().DefaultAlpha(), .isPopUp = isPopUp, .since = ThisFrame().real};
    if (auto* needs = file.Root().Get<ILoadingQueueBuilder>()) opened.resources = needs->GetResourcesForLoading();
    for (const ResourceLoadTask& task : opened.resources) task.Load();
    const Ref<WindowAbstract> window = Object::Copy(file.Root(), &layer_->Windows()).Get<WindowAbstract>();
    if (animator_ && !window->Host().Get<IWindowAnimator>()) window->Host().Add(*animator_);
    opened.window = window;
    windows_.push_back(std::move(opened));
    UpdateForOpenWindows();
    lastNames_.push_back(name);
    if (lastNames_.size() > 10) lastNames_.pop_front();
    window->InitWindow(++lastId_, *this, name, initialize);
    if (window) OnOpenWindowEvent.Raise(window);  // it may have had nothing to show and closed itself
    return window;
}

// The window may have failed halfway through a change, so the game restarts.
void WindowsManager::FailFatally(const std::string& name) {
    LogError("'{}' failed to open, restarting the game", name);
    const auto text = [](const char* key, std::string fallback) {
        const auto group = LocaleManager::Instance() ? LocaleManager::Instance()->GetGroup("common") : nullptr;
        std::string found;
        return group && group->TryGetString(key, found) && !found.empty() ? found : std::move(fallback);
    };
    if (const auto program = Container::Find<IAppMain>()) program->SetSendLogsFlag();
    MessageBoxNative().Message("", text("FATAL_ERROR", "Fatal error. The game will be restarted."),
                               text("BTN_OK", "OK"), [] { app::TheApp().Restart(); });
}

// --- Focus, pause and shade

// While windows are open, the scenes below have no focus and are paused. A popup leaves them the focus.
void WindowsManager::UpdateForOpenWindows() {
    const auto isWindow = [](const Opened& opened) { return !opened.isPopUp; };
    const bool takesFocus = std::ranges::any_of(windows_, isWindow);
    OnWindowsChanged.Raise();
    if (layer_) {
        if (takesFocus)
            PlaceShade();
        else
            layer_->GetBackPanel().Hide();
    }
    const auto scenes = Container::Find<IScenesManager>();
    if (!scenes) return;  // a window during startup
    if (std::exchange(holdsFocus_, takesFocus) != takesFocus) {
        if (takesFocus)
            scenes->PushToLostFocus();
        else
            GiveBackFocus(*scenes);
    }
    UpdatePause(*scenes);
}

// Resets the touches, so that one which began over a window doesn't start a gesture in the scene.
void WindowsManager::GiveBackFocus(IScenesManager& scenes) {
    if (const auto touches = InputSystem::InputManager::Instance()) touches->ResetInput();
    scenes.PopFromLostFocus();
}

void WindowsManager::UpdatePause(IScenesManager& scenes) {
    const bool pauses =
        std::ranges::any_of(windows_, [](const Opened& opened) { return opened.window->PauseSceneAnimation(); });
    if (pauses == static_cast<bool>(paused_)) return;
    const Ref<LocationScene> scene = pauses ? dynamic_cast<LocationScene*>(scenes.CurSceneObject().Get()) : nullptr;
    if (const Ref<LocationScene> changed = pauses ? scene : paused_) changed->SetAnimationPause(pauses);
    paused_ = scene;
}

// Places the shade below the topmost window that isn't a popup. Without one it fades out, unless a window is queued.
void WindowsManager::PlaceShade() {
    BackPanel& shade = layer_->GetBackPanel();
    const auto top = std::find_if(windows_.rbegin(), windows_.rend(),
                                  [](const Opened& opened) { return !opened.isPopUp && !opened.window->IsClosing(); });
    if (top == windows_.rend()) {
        if (!pending_.IsAnyFor(SceneNow())) shade.SetAlpha(0);
        return;
    }
    const int topIndex = top->window->Host().Index();
    shade.Host().SetIndex(shade.Host().Index() < topIndex ? topIndex - 1 : topIndex);
    shade.SetAlpha(top->backAlpha);
}

void WindowsManager::SetBackAlpha(float alpha) {
    if (windows_.empty()) return;
    windows_.back().backAlpha = alpha;
    if (!windows_.back().isPopUp) PlaceShade();
}

void WindowsManager::OnStartsClosing(WindowAbstract&) {
    areBackClicksDisabled_ = false;  // or a script that forgot to enable them would affect all later windows
    if (layer_) PlaceShade();
}

bool WindowsManager::IsBackRaycastEnabled() const { return layer_ && TakesPointer(layer_->Windows()); }

// --- Closing

void WindowsManager::CloseWindowById(int id) {
    const Iterator it = Find(id);
    if (it != windows_.end()) CloseAt(it);
}

void WindowsManager::CloseAt(Iterator it) {
    const DeferredFrees untilReturn;
    const Opened closed = std::move(*it);
    const Ref<WindowAbstract> window = closed.window;
    windows_.erase(it);
    LogInfo("Window '{}' is closing", window->Name());
    window->OnClose(false);
    UpdateForOpenWindows();
    if (window) window->NotifyClosed();
    OnCloseWindowEvent.Raise(window);
    if (window) Destroy(window->Host());
    Release(closed);
}

void WindowsManager::Release(const Opened& opened) {
    for (auto task = opened.resources.rbegin(); task != opened.resources.rend(); ++task) task->UnloadResource();
}

void WindowsManager::ClosePopUp() {
    if (!windows_.empty() && windows_.back().isPopUp) CloseAt(windows_.end() - 1);
}

void WindowsManager::DestroyAllWindows() {
    for (const Opened& opened : std::exchange(windows_, {})) {
        if (opened.window) {
            LogInfo("Window '{}' is closing", opened.window->Name());
            opened.window->OnClose(true);
            Destroy(opened.window->Host());
        }
        Release(opened);
    }
    UpdateForOpenWindows();
}

void WindowsManager::BringWindowToFront(int id) {
    if (Find(id) == windows_.end() || IsTop(id)) return;
    ClosePopUp();
    const Iterator it = Find(id);
    if (it == windows_.end() || IsTop(id)) return;
    std::rotate(it, it + 1, windows_.end());
    WindowAbstract& window = *windows_.back().window;
    window.Host().MoveToEnd();
    PlaceShade();
}

// --- Queries

WindowsManager::Iterator WindowsManager::Find(int id) {
    const Iterator found =
        std::ranges::find_if(windows_, [id](const Opened& opened) { return opened.window->Id() == id; });
    if (found != windows_.end()) return found;
    const int age = lastId_ - id, known = static_cast<int>(lastNames_.size());
    LogError("There is no window '{}' with requested id!",
             age >= 0 && age < known ? lastNames_[static_cast<size_t>(known - 1 - age)] : "unknown");
    return found;
}

std::vector<Ref<WindowAbstract>> WindowsManager::GetWindows(const std::string& name) const {
    std::vector<Ref<WindowAbstract>> found;
    for (const Opened& opened : windows_) {
        if (opened.window->Name() == name) found.insert(found.begin(), opened.window);
    }
    return found;
}

Ref<WindowAbstract> WindowsManager::GetWindow(const std::string& name) const {
    const auto all = GetWindows(name);
    return all.empty() ? nullptr : all.front();
}

// A popup that closes on a tap outside isn't modal.
bool WindowsManager::IsModalWindowOpened() const {
    if (windows_.size() != 1 || !windows_[0].isPopUp) return !windows_.empty();
    return !windows_[0].window->CloseOnBackClick();
}

// --- Queue

// Returns whether a loading screen (also the one around an ad) or the fade between two scenes covers the screen, so
// that a window would open unseen.
static bool IsCovered() {
    const auto screens = Container::Find<ILoadingScreenProvider>();
    return (screens && screens->Current()->IsShown()) || !ThePointers().IsEnabled();
}

// Returns whether a window would end a drag, or one that may be about to begin, since a finger has just gone down. One
// that rests on the screen doesn't count, or the buttons that queue their window would do nothing.
static bool IsDragging() {
    constexpr double decided = 0.5;  // seconds
    return ThePointers().IsDragging() || std::ranges::any_of(TheInput().Touches(), [](const Touch& touch) {
        return ThisFrame().real - touch.came < decided;
    });
}

bool WindowsManager::IsPlayerBusy() const { return IsModalWindowOpened() || IsCovered() || IsDragging(); }

std::string WindowsManager::SceneNow() {
    const auto scenes = Container::Find<IScenesManager>();
    return scenes ? scenes->CurSceneName() : "";
}

bool WindowsManager::TryShowWindow() {
    if (pending_.IsEmpty() || IsModalWindowOpened()) return false;
    const auto next = pending_.TakeFor(SceneNow());
    if (next) OpenWindow(next->name, next->arguments);
    return next.has_value();
}

void WindowsManager::SetWindowPriority(const std::string& name, int priority) {
    if (HasTemplate(name)) pending_.SetPriority(name, priority);
}

void WindowsManager::PushWindow(const std::string& name, const Arguments& arguments) {
    pending_.Push({.name = name, .arguments = arguments});
}

void WindowsManager::PushWindowInScenes(const std::string& name, const Scenes& scenes, const Arguments& arguments) {
    pending_.Push({.name = name, .arguments = arguments, .onlyIn = scenes});
}

void WindowsManager::PushWindowExcludeScenes(const std::string& name, const Scenes& scenes,
                                             const Arguments& arguments) {
    pending_.Push({.name = name, .arguments = arguments, .notIn = scenes});
}

// --- Input

// Nothing else receives the key in this frame.
void WindowsManager::HandleBackKey() {
    if (windows_.empty() || !ThePointers().IsEnabled() || !TheInput().WasPressed(Key::Escape)) return;
    TheInput().Reset();
    windows_.back().window->CloseByHotKey();
}

namespace {

constexpr int nothing = -1, onShade = 0;

// Returns the id of the window at this pixel, or one of the constants above.
int WindowAt(Vector2 pixel) {
    const std::vector<Object*> hits = ThePointers().HitsAt(pixel);
    if (hits.empty()) return nothing;
    if (const auto* window = hits.front()->GetInParents<WindowAbstract>()) return window->Id();
    return hits.front()->GetInParents<BackPanel>() ? onShade : nothing;
}

}  // namespace

// Called before any widget, since the touch may close the window that it is on. A tap outside takes effect where it
// ends, and only if it also began outside all windows.
void WindowsManager::OnTouch(const Touch& touch) {
    if (windows_.empty() || !ThePointers().IsEnabled()) {
        finger_ = -1;
        return;
    }
    if (touch.phase == TouchPhase::Began && finger_ < 0) {
        finger_ = touch.finger;
        pressedWindow_ = WindowAt(touch.position);
        hasMoved_ = false;
    } else if (touch.phase == TouchPhase::Began && pressedWindow_ == onShade) {
        pressedWindow_ = WindowAt(touch.position);  // a hand that rests beside a window while the other one uses it
    }
    if (touch.finger != finger_) return;
    const auto isOnOther = [this](int window) { return windows_.back().isPopUp && !IsTop(window); };
    if (touch.phase == TouchPhase::Moved && !std::exchange(hasMoved_, true)) {
        if (WindowAt(touch.position) != nothing && isOnOther(pressedWindow_) && TopClosesOutside()) ClosePopUp();
    }
    if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) finger_ = -1;
    if (touch.phase != TouchPhase::Ended) return;
    const int window = WindowAt(touch.position);
    if (pressedWindow_ <= onShade && (window == nothing || window == pressedWindow_)) return OnTapOutside(touch);
    if (isOnOther(window) && TopClosesOutside()) ClosePopUp();
}

// Closes the popup first, then the window below it. The second half of the double tap that opened a window is ignored.
void WindowsManager::OnTapOutside(const Touch& touch) {
    if (touch.came - windows_.back().since < doubleTapSeconds) return;
    if (windows_.back().isPopUp) {
        if (!TopClosesOutside()) return;
        ClosePopUp();
    }
    if (!windows_.empty() && TopClosesOutside()) windows_.back().window->Close();
}

bool WindowsManager::TopClosesOutside() const {
    const bool isAnyClosing =
        std::ranges::any_of(windows_, [](const Opened& opened) { return opened.window->IsClosing(); });
    const WindowAbstract& top = *windows_.back().window;
    return !areBackClicksDisabled_ && !isAnyClosing && top.CloseOnBackClick() && !top.OpenCloseAnimation();
}

}  // namespace DeduzUrazod
