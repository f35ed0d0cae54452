// The base class of every window: its texts, its buttons, and how it opens and closes. A window consists of a template
// named after the class, a text file of the same name, and this component:
//
//     class WinGreeting final : public WindowAbstract {
//       public:
//         void Initialize(const std::string& name);    // called while it opens: Open<WinGreeting>("Ann")
//         static void Describe();                       // c.method("Initialize", ...) lets scripts open it too
//     };
//
// The template's "btnOk", "btnCancel" and "btnClose" close the window unless a callback is set for them. Close() raises
// OnClosed before the window is destroyed.
#pragma once
#include <memory>
#include <optional>
#include <string>

#include "engine/scenes/animation_handler.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls.h"

namespace DeduzUrazod {

class IWindowsManager;
class LocaleGroup;

// Implemented by a component of the window's object: animates opening and closing, and calls `onFinish` at the end.
struct IWindowAnimator {
    virtual ~IWindowAnimator() = default;
    virtual void StartOpenAnimation(const Action<bool>& onFinish) = 0;
    virtual void StartCloseAnimation(const Action<bool>& onFinish) = 0;
    static void Describe();
};

// Opens and closes its window at once, instead of with the animation that windows have by default.
class WindowAnimatorEmpty final : public Component, public IWindowAnimator {
  public:
    void StartOpenAnimation(const Action<bool>& onFinish) override { onFinish(false); }
    void StartCloseAnimation(const Action<bool>& onFinish) override { onFinish(false); }
};

class WindowAbstract : public Visual {
  public:
    int Id() const { return id_; }  // starts at 1, never reused
    const std::string& Name() const { return name_; }
    bool IsClosing() const { return isClosing_; }       // Close() was called
    bool OpenCloseAnimation() const { return moves_; }  // is being animated
    Group& CanvasGroup() const;
    AnimationHandler& Movements();                        // animations that are cancelled when it closes
    std::string GetString(const std::string& key) const;  // from the window's own texts
    virtual std::string LocalePath() const;               // the folder of their file, by default that of the template

    // A window that takes arguments declares an Initialize of its own instead. An exception from it aborts the opening.
    void Initialize() {}
    void Close();
    void BringToFront();
    void SetTitleText(std::string text);

    Event<> OnClosed;
    // Called instead of closing the window.
    Action<> onOkButton, onCancelButton, onCloseButton;
    Action<> onCloseWindow;  // for scripts: called together with OnClosed

    // --- Called by the windows manager
    void InitWindow(int id, IWindowsManager& manager, const std::string& name,
                    const Action<WindowAbstract&>& initialize);
    virtual void CloseByHotKey();
    virtual void OnClose(bool isForced);  // isForced: all windows close at once, without animation
    virtual void NotifyClosed();
    // Whether a tap outside the window closes it; so does the back key then, if there is no close button.
    virtual bool CloseOnBackClick() const { return closesOutside_; }
    void SetCloseOnBackClick(bool closes) { closesOutside_ = closes; }
    virtual bool PauseSceneAnimation() const { return true; }
    static void Describe();

  protected:
    void OnCreated() override;
    void OnEnding() override;
    virtual void OnOpenCompleted(bool isForced);
    virtual void OnOkPressed() { Press(onOkButton); }
    virtual void OnCancelPressed() { Press(onCancelButton); }
    virtual void OnClosePressed() { Press(onCloseButton); }
    virtual Group* GetCustomBack() { return nullptr; }  // for SetupCustomBack(), when the window opens
    // Replaces the shade that all windows share. The group is placed below the window and destroyed with it.
    virtual void SetupCustomBack(Group& back);

    Ref<Text> titleText_;
    Ref<Button> btnOk_, btnCancel_, btnClose_;

  private:
    Task<> Appear();
    void Reveal();
    void PlaceCustomBack();
    void Prepare(Painter& painter) override;
    void Press(const Action<>& action) {
        if (action)
            action();
        else
            Close();
    }
    void FinishClosing();

    int id_ = 0;
    std::string name_;
    Ref<IWindowsManager> windows_;
    std::shared_ptr<LocaleGroup> texts_;
    Ref<AnimationHandler> movements_;
    Ref<Group> customBack_;
    bool closesOutside_ = false;
    bool isClosing_ = false, moves_ = false;
    bool isHidden_ = false;  // its pictures are still being loaded
    bool isClosed_ = false;  // the manager has been notified
};

// A window that answers a question: the caller awaits Result(). Closing without an answer cancels that task.
//
//     if (co_await Open<Win2BtnDlg>("Plant another seed?")->Result()) Plant();
template <class T>
class AnsweringWindow : public WindowAbstract {
  public:
    Task<T> Result() { return answer_.Wait(); }
    void NotifyClosed() override {
        if (given_) answer_.Resolve(*std::exchange(given_, std::nullopt));
        WindowAbstract::NotifyClosed();
    }

  protected:
    void CloseWith(T answer) {
        if (IsClosing()) return;
        given_ = std::move(answer);
        Close();
    }
    void SetDefaultAnswer(T answer) {  // a default, set before the result is delivered
        if (!given_) given_ = std::move(answer);
    }

  private:
    std::optional<T> given_;
    Promise<T> answer_;
};

}  // namespace DeduzUrazod
