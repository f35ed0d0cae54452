// Ready-made windows for messages and questions.
//
//     if (co_await Open<Win2BtnDlg>("Plant another seed?")->Result()) Plant();
//
// Texts that are omitted stay as they are in the template.
#pragma once
#include <optional>
#include <string>

#include "engine/ui/windows/windows_manager.h"
#include "platform/ui/text_input.h"

namespace DeduzUrazod {

using OptionalText = std::optional<std::string>;

// A message with an OK button.
class Win1BtnDlg : public WindowAbstract {
  public:
    void Initialize(const OptionalText& message = {}, const OptionalText& ok = {}, bool closesOutside = false);
    void SetMessageText(const std::string& text) { msgText_->SetText(text); }
    void SetOkText(const std::string& text) { btnOk_->Label()->SetText(text); }
    static void Describe();

  private:
    Ref<Text> msgText_;
};

// The result is true for OK, and false for Cancel or if the window closes in any other way. With captions but without a
// message, there is none.
class Win2BtnDlg : public AnsweringWindow<bool> {
  public:
    void Initialize(const OptionalText& message = {}, const OptionalText& ok = {}, const OptionalText& cancel = {});
    virtual void SetMessageText(const std::string& text) { msgText_->SetText(text); }
    void SetOkText(const std::string& text) { btnOk_->Label()->SetText(text); }
    void SetCancelText(const std::string& text) { btnCancel_->Label()->SetText(text); }
    void SetButtons(const std::string& ok, const std::string& cancel) {
        SetOkText(ok);
        SetCancelText(cancel);
    }
    void NotifyClosed() override;
    static void Describe();

  protected:
    void OnOkPressed() override;

    Ref<Text> msgText_;
};

// A window with an input field. The "done" key of the keyboard acts as OK.
class WinInputText : public Win2BtnDlg {
  public:
    void Initialize(const OptionalText& message = {}, const OptionalText& ok = {}, const OptionalText& cancel = {});
    void SetMessageText(const std::string& text) override;
    TextInput& InputField() const { return *inputField_; }
    void SetInputParams(TextInput::ContentType type, int characterLimit);  // 0: no limit
    // Adds a validator. It receives the text, the index of a typed character, and the character, and returns the one
    // to insert, or nothing to reject it.
    void SetInputValidation(const Func<std::string, std::string, int, std::string>& validate);
    void SetOkValidation(const Func<bool, std::string>& isGood);  // enables OK only while this returns true
    Action<std::string> onTextEntered;
    static void Describe();

  protected:
    void OnOkPressed() override;

  private:
    void Check();

    Ref<TextInput> inputField_;
    Func<bool, std::string> isGood_;
};

}  // namespace DeduzUrazod
