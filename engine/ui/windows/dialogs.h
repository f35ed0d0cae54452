// Ready-made windows that ask the player something.
//
//     if (co_await Open<Win2BtnDlg>("Plant another seed?")->Result()) Plant();
//
// Texts that aren't given stay as the template has them.
#pragma once
#include "engine/ui/windows/windows_manager.h"
#include "platform/ui/text_input.h"

namespace DeduzUrazod {

using OptionalText = std::optional<std::string>;

// A message and an OK.
class Win1BtnDlg : public WindowAbstract {
  public:
    void Initialize(const OptionalText& message = {}, const OptionalText& ok = {}, bool closesOutside = false);
    void SetMessageText(const std::string& text) { msgText_->SetText(text); }
    void SetOkText(const std::string& text) { btnOk_->Label()->SetText(text); }
    static void Describe();

  private:
    Ref<Text> msgText_;
};

// Its answer is true for OK, false for Cancel and every other way out.
class Win2BtnDlg : public AnsweringWindow<bool> {
  public:
    void Initialize(const OptionalText& message = {}, const OptionalText& ok = {}, const OptionalText& cancel = {});
    virtual void SetMessageText(const std::string& text) { msgText_->SetText(text); }
    void SetOkText(const std::string& text) { btnOk_->Label()->SetText(text); }
    void SetCancelText(const std::string& text) { btnCancel_->Label()->SetText(text); }
    void SetButtons(const std::string& ok, const std::string& cancel) { SetOkText(ok), SetCancelText(cancel); }
    void TellClosed() override;
    static void Describe();

  protected:
    void OnOkPressed() override;

    Ref<Text> msgText_;
};

// A line to type into. The keyboard's own "done" is an OK.
class WinInputText : public Win2BtnDlg {
  public:
    void Initialize(const OptionalText& message = {}, const OptionalText& ok = {}, const OptionalText& cancel = {});
    void SetMessageText(const std::string& text) override;
    TextInput& InputField() const { return *inputField_; }
    void SetInputParams(TextInput::ContentType type, int characterLimit);  // 0: no limit
    // Is given the text and a character, and gives what shall stand for it: nothing refuses it.
    void SetInputValidation(const Func<std::string, std::string, std::string>& validate);
    void SetOkValidation(const Func<bool, std::string>& isGood);  // OK can be pressed only then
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
