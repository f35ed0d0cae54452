/*
 * Carries a window from its creation to its removal. InitWindow() connects the buttons and runs
 * the initializer, then Appear() loads the pictures and Reveal() starts the animation, which ends
 * in OnOpenCompleted(). Close() goes through the animator to FinishClosing(), which asks the
 * manager to remove the window; the manager then calls OnClose() and NotifyClosed(). Flags keep
 * these paths apart: moves_ covers the loading and both animations, isHidden_ the time before
 * Reveal(), isClosing_ everything from Close() on, and isClosed_ tells that OnClose() has run.
 */
#include "engine/ui/windows/window_abstract.h"

#include "engine/core/utils.h"
#include "engine/resources/shown_pictures.h"
#include "engine/texts/locale_manager.h"
#include "engine/ui/windows/windows_manager.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/objects/redraw.h"
#include "platform/types/describe.h"
#include "platform/ui/painter.h"

namespace DeduzUrazod {

void WindowAbstract::OnCreated() {
    name_ = Host().Name();
    LocaleManager* texts = LocaleManager::Instance();
    if (!texts) return;
    if (!texts->IsGroupExists(name_)) texts->LoadStrings(LocalePath() + "/" + name_, {}, true);
    texts_ = texts->GetGroup(name_);
}

std::string WindowAbstract::LocalePath() const {
    // For a template "ui/shop/WinShop.ext" this gives "ui/shop", and OnCreated() loads
    // "ui/shop/WinShop".
    return std::filesystem::path(app::TheContent().WindowPath(name_)).parent_path().string();
}

void WindowAbstract::InitWindow(int id, IWindowsManager& manager, const std::string& name,
                                const Action<WindowAbstract&>& initialize) {
    id_ = id;
    windows_ = &manager;
    name_ = name;
    if (btnOk_) btnOk_->OnClick.Add(*this, [this] { OnOkPressed(); });
    if (btnCancel_) btnCancel_->OnClick.Add(*this, [this] { OnCancelPressed(); });
    if (btnClose_) btnClose_->OnClick.Add(*this, [this] { OnClosePressed(); });
    // Set before the initializer runs, so that a custom back set up there is placed by Reveal()
    // and doesn't show before the window.
    isHidden_ = true;
    initialize(*this);
    if (Group* back = GetCustomBack()) SetupCustomBack(*back);
    CanvasGroup().SetTakesPointer(false);
    moves_ = true;
    Appear().RunDetached();
}

// The window stays invisible for the few frames in which its pictures are loaded, while the shade below it fades in.
// Otherwise the first frame would wait for them, and the animation would lose its beginning.
Task<> WindowAbstract::Appear() {
    try {
        co_await LoadShownPictures(Host());
        // Close() may have been called during the loading; an opening animation would then run
        // into the closing one.
        if (!isClosing_) Reveal();
    } catch (const std::exception& error) {  // appears without its animation, since the shade would block the game
        LogException(error, name_);
        isHidden_ = false;
        Redraw();
        OnOpenCompleted(true);
    }
}

void WindowAbstract::Reveal() {
    isHidden_ = false;
    Redraw();
    if (customBack_) PlaceCustomBack();
    if (auto* animator = Host().Get<IWindowAnimator>())
        animator->StartOpenAnimation({*this, [this](bool forced) { OnOpenCompleted(forced); }});
    else
        OnOpenCompleted(false);
}

void WindowAbstract::SetupCustomBack(Group& back) {
    customBack_ = &back;
    // The manager applies this to its last window, which is this one while it opens, because it is
    // added before InitWindow() is called.
    windows_->SetBackAlpha(0);
    if (!isHidden_) PlaceCustomBack();
}

void WindowAbstract::PlaceCustomBack() {
    customBack_->Host().SetParent(Host().Parent());
    // A group that came after the window takes over its index and pushes it up: with the window at
    // 3, the group gets 3 and the window 4.
    customBack_->Host().SetIndex(Host().Index());
}

void WindowAbstract::Prepare(Painter& painter) {
    if (isHidden_) painter.Fade(0);
}

// The window accepts touches from here on.
void WindowAbstract::OnOpenCompleted(bool) {
    // An opening animation may report its end after Close(). Going on would accept touches again
    // and clear moves_, and FinishClosing() would then never remove the window.
    if (isClosing_) return;
    moves_ = false;
    CanvasGroup().SetTakesPointer(true);
}

Group& WindowAbstract::CanvasGroup() const {
    Group* group = Host().Get<Group>();
    return group ? *group : Host().Add<Group>();
}

AnimationHandler& WindowAbstract::Movements() {
    if (!movements_) movements_ = &Host().Add<AnimationHandler>();
    return *movements_;
}

std::string WindowAbstract::GetString(const std::string& key) const { return texts_ ? texts_->GetString(key) : key; }

void WindowAbstract::SetTitleText(std::string text) {
    if (titleText_) return titleText_->SetText(std::move(text));
    LogError(this, "{}: The window has no title text", name_);
}

// --- Closing

void WindowAbstract::Close() {
    if (isClosing_) return LogError(this, "{}: Window already closed!", name_);
    // FinishClosing() relies on moves_ being set, also if there is no animator and it is called at
    // once.
    isClosing_ = moves_ = true;
    CanvasGroup().SetTakesPointer(false);
    // Comes after isClosing_ is set, since the manager skips closing windows when it places the
    // shade. The shade thus moves to the next window as the animation starts.
    if (windows_) windows_->OnStartsClosing(*this);
    if (auto* animator = Host().Get<IWindowAnimator>())
        animator->StartCloseAnimation({*this, [this](bool) { FinishClosing(); }});
    else
        FinishClosing();
}

// An animator reports a second time if the following code cancels it.
void WindowAbstract::FinishClosing() {
    // moves_ is cleared before the call, so the nested report finds false. A second
    // CloseWindowById() would no longer find the id and log an error.
    if (std::exchange(moves_, false) && windows_) windows_->CloseWindowById(id_);
}

void WindowAbstract::OnClose(bool) {
    // The manager can also get here without Close(), for instance for a popup, so both flags are
    // set. isClosed_ keeps OnEnding() from calling the manager again.
    isClosing_ = isClosed_ = true;
    // Has to precede CancelAll(), whose cancelled animations may report to FinishClosing().
    moves_ = false;
    if (movements_) movements_->CancelAll();
    // The custom back is a sibling of the window, not a child, so it doesn't go with the window's
    // object.
    if (customBack_) Destroy(customBack_->Host());
    LocaleManager* texts = LocaleManager::Instance();
    if (texts && texts->IsGroupExists(name_)) texts->DeleteGroup(name_);
}

// If the window's object was destroyed by someone else, the scenes below must receive input again. If all windows are
// destroyed together, the manager takes care of this, and nobody is notified.
void WindowAbstract::OnEnding() {
    const bool goesAlone = !Host().Parent() || !Host().Parent()->IsEnding();
    if (windows_ && !isClosed_ && goesAlone) windows_->CloseWindowById(id_);
    Component::OnEnding();
}

void WindowAbstract::NotifyClosed() {
    // Added only now, so that a callback assigned at any time before the closing counts.
    OnClosed.Add(onCloseWindow);
    OnClosed.Raise();
}

void WindowAbstract::BringToFront() {
    if (!windows_) return;
    windows_->BringWindowToFront(id_);
    // The group comes from below, so it needs the index before the window's: with the group at 2,
    // the window at 3 and another at 4, the window moves to 4 and the group to 3. Before Reveal()
    // it isn't placed yet.
    if (customBack_ && !isHidden_) customBack_->Host().SetIndex(Host().Index() - 1);
}

// Uses the first of these that the window has: the close button, a tap outside, Cancel, OK. This only has an effect if
// the player could do the same by touch now.
void WindowAbstract::CloseByHotKey() {
    // The choice depends on which buttons exist, not on which are usable: with a disabled close
    // button the key does nothing, even if Cancel could be pressed.
    if (btnClose_) {
        if (Utils::IsButtonInteractable(*btnClose_)) OnClosePressed();
    } else if (CloseOnBackClick()) {
        if (windows_->IsBackRaycastEnabled() && !moves_) Close();
    } else if (btnCancel_) {
        if (Utils::IsButtonInteractable(*btnCancel_)) OnCancelPressed();
    } else if (btnOk_ && Utils::IsButtonInteractable(*btnOk_)) {
        OnOkPressed();
    }
}

void IWindowAnimator::Describe() {
    Class<IWindowAnimator> animator("DeduzUrazod.IWindowAnimator");
    animator.method("StartOpenAnimation", &IWindowAnimator::StartOpenAnimation);
    animator.method("StartCloseAnimation", &IWindowAnimator::StartCloseAnimation);
    Class<WindowAnimatorEmpty> empty("DeduzUrazod.WindowAnimatorEmpty");
    empty.bases<Component, IWindowAnimator>();
}

void WindowAbstract::Describe() {
    IWindowAnimator::Describe();
    Class<WindowAbstract> c("DeduzUrazod.WindowAbstract");
    c.bases<Component>();
    c.property("Id", &WindowAbstract::Id);
    c.property("Name", &WindowAbstract::Name);
    // Already true during the closing animation, while the window still exists.
    c.property("Closed", &WindowAbstract::IsClosing);
    c.property("RectTransform", +[](const WindowAbstract& window) -> Object& { return window.Host(); });
    c.property("CanvasGroup", &WindowAbstract::CanvasGroup);
    c.property("OpenCloseAnimation", &WindowAbstract::OpenCloseAnimation);
    c.property("AnimationHandler", &WindowAbstract::Movements);
    c.property("Locale", +[](const WindowAbstract& window) { return window.texts_; });
    c.property("Interactive", +[](const WindowAbstract& window) { return window.CanvasGroup().TakesPointer(); },
               +[](WindowAbstract& window, bool takes) { window.CanvasGroup().SetTakesPointer(takes); });
    c.property("LocaleGroupName", &WindowAbstract::Name);  // its texts have its name
    c.property("LocalePath", &WindowAbstract::LocalePath);
    c.property("Animator", +[](const WindowAbstract& window) { return window.Host().Get<IWindowAnimator>(); });
    c.property("WindowsManager", +[](const WindowAbstract& window) { return window.windows_; });
    c.property("CloseOnBackClick", &WindowAbstract::CloseOnBackClick, &WindowAbstract::SetCloseOnBackClick);
    c.property("PauseSceneAnimation", &WindowAbstract::PauseSceneAnimation);
    c.method("CloseByHotKey", &WindowAbstract::CloseByHotKey);
    c.method("OnOkPressed", &WindowAbstract::OnOkPressed);
    c.method("OnCancelPressed", &WindowAbstract::OnCancelPressed);
    c.method("OnClosePressed", &WindowAbstract::OnClosePressed);
    c.method("SetupCustomBack", &WindowAbstract::SetupCustomBack);
    c.method("Initialize", &WindowAbstract::Initialize);
    c.method("GetString", &WindowAbstract::GetString);
    c.method("SetTitleText", &WindowAbstract::SetTitleText);
    c.method("Close", &WindowAbstract::Close);
    c.method("BringToFront", &WindowAbstract::BringToFront);
    c.field("onCloseWindow", &WindowAbstract::onCloseWindow);
    c.field("onOkButton", &WindowAbstract::onOkButton);
    c.field("onCancelButton", &WindowAbstract::onCancelButton);
    c.field("onCloseButton", &WindowAbstract::onCloseButton);
    // A template may lack the title and the three buttons, so the code above checks each for null
    // before using it.
    c.field("titleText", &WindowAbstract::titleText_).optional().hidden();
    c.field("btnOk", &WindowAbstract::btnOk_).optional().hidden();
    c.field("btnCancel", &WindowAbstract::btnCancel_).optional().hidden();
    c.field("btnClose", &WindowAbstract::btnClose_).optional().hidden();
    c.field("closesOutside", &WindowAbstract::closesOutside_).hidden();
}

}  // namespace DeduzUrazod
