// The base of every window: its texts, its buttons, how it comes and goes. A window is its template, named after the
// class, its texts beside that, and this component:
//
//     class WinGreeting final : public WindowAbstract {
//       public:
//         void Initialize(const std::string& name);    // while it opens: Open<WinGreeting>("Ann")
//         static void Describe();                       // c.method("Initialize", ...) lets scripts open it too
//     };
//
// The template's "btnOk", "btnCancel" and "btnClose" close it unless somebody says otherwise. It ends by Close(); then
// whoever listens to OnClosed is told, while it still stands.
#pragma once
#include "engine/scenes/animation_handler.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls.h"

namespace DeduzUrazod {

class IWindowsManager;
class LocaleGroup;

// Beside a window: how it comes and goes. Each calls back once.
struct IWindowAnimator {
    virtual ~IWindowAnimator() = default;
    virtual void StartOpenAnimation(const Action<bool>& onFinish) = 0;
    virtual void StartCloseAnimation(const Action<bool>& onFinish) = 0;
};

class WindowAbstract : public Component {
  public:
    int Id() const { return id_; }  // from 1 on, never used again
    const std::string& Name() const { return name_; }
    bool IsClosing() const { return isClosing_; }       // Close() was called
    bool OpenCloseAnimation() const { return moves_; }  // it is on its way in or out
    Group& CanvasGroup() const;
    AnimationHandler& Movements();                        // its own, cancelled when it is closed
    std::string GetString(const std::string& key) const;  // of its own texts

    // A window that takes arguments has an Initialize of its own in place of this one. What it throws ends the opening.
    void Initialize() {}
    void Close();
    void BringToFront();
    void SetTitleText(std::string text);

    Event<> OnClosed;
    // Called in place of closing the window.
    Action<> onOkButton, onCancelButton, onCloseButton;
    Action<> onCloseWindow;  // for scripts: told together with OnClosed

    // --- For the manager
    void InitWindow(int id, IWindowsManager& manager, const std::string& name,
                    const Action<WindowAbstract&>& initialize);
    virtual void CloseByHotKey();
    virtual void OnClose(bool isForced);  // isForced: all go at once, without movement
    virtual void TellClosed();
    // A tap beside it closes it, and so does the back key when it has no button to close.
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
    virtual Group* GetCustomBack() { return nullptr; }  // in place of the shade that all windows share

    Ref<Text> titleText_;
    Ref<Button> btnOk_, btnCancel_, btnClose_;

  private:
    void Press(const Action<>& action) { action ? action() : Close(); }
    void FinishClosing();

    int id_ = 0;
    std::string name_;
    Ref<IWindowsManager> windows_;
    std::shared_ptr<LocaleGroup> texts_;
    Ref<AnimationHandler> movements_;
    Ref<Group> customBack_;
    bool closesOutside_ = false;
    bool isClosing_ = false, moves_ = false;
    bool isClosed_ = false;  // the manager knows that it goes
};

// A window that answers a question: whoever opened it awaits Result(). One that goes without an answer ends that task.
//
//     if (co_await Open<Win2BtnDlg>("Plant another seed?")->Result()) Plant();
template <class T>
class AnsweringWindow : public WindowAbstract {
  public:
    Task<T> Result() { return answer_.Wait(); }
    void TellClosed() override {
        if (given_) answer_.Give(*std::exchange(given_, std::nullopt));
        WindowAbstract::TellClosed();
    }

  protected:
    void CloseWith(T answer) {
        if (IsClosing()) return;
        given_ = std::move(answer);
        Close();
    }
    void AnswerOtherwise(T answer) {  // for the moment before those who wait are told
        if (!given_) given_ = std::move(answer);
    }

  private:
    std::optional<T> given_;
    Answer<T> answer_;
};

}  // namespace DeduzUrazod
