/*
 * Fills the ready-made dialogs with texts and turns their buttons into answers. Initialize() runs
 * while the window opens and passes the given texts to setters that scripts can also call later.
 * In Win2BtnDlg, OK without a callback stores true and closes, and NotifyClosed() supplies false
 * if no answer was stored. WinInputText builds on this and lets Check() decide after each change
 * of the text whether OK is enabled.
 */
#include "engine/ui/windows/dialogs.h"

#include "platform/base/texts.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

void Win1BtnDlg::Initialize(const OptionalText& message, const OptionalText& ok, bool closesOutside) {
    if (message) SetMessageText(*message);
    if (ok) SetOkText(*ok);
    SetCloseOnBackClick(closesOutside);
}

void Win1BtnDlg::Describe() {
    Class<Win1BtnDlg> c("DeduzUrazod.Windows.Win1BtnDlg");
    c.bases<WindowAbstract>();
    c.method("Initialize", +[](Win1BtnDlg& window, const OptionalText& message, const OptionalText& ok,
                               std::optional<bool> closesOutside, const Value& onClosed) {
        // Scripts may omit the flag, which then means false, and may pass a listener for the
        // closing; a value that doesn't convert to one is ignored.
        window.Initialize(message, ok, closesOutside.value_or(false));
        if (Action<> listener; onClosed.TryTo(listener)) window.OnClosed.Add(listener);
    });
    c.method("SetMessageText", &Win1BtnDlg::SetMessageText);
    c.method("SetOkText", &Win1BtnDlg::SetOkText);
    c.method("AllowBackClickClose", +[](Win1BtnDlg& window) { window.SetCloseOnBackClick(true); });
    c.field("msgText", &Win1BtnDlg::msgText_).hidden();
}

void Win2BtnDlg::Initialize(const OptionalText& message, const OptionalText& ok, const OptionalText& cancel) {
    // Captions without a message clear the message if the template has a text for it:
    // Initialize({}, "Yes", {}) sets "". With all three omitted, the template's text stays.
    if (message || (msgText_ && (ok || cancel))) SetMessageText(message.value_or(""));
    if (ok) SetOkText(*ok);
    if (cancel) SetCancelText(*cancel);
}

void Win2BtnDlg::OnOkPressed() {
    // A callback replaces the closing: the window stays open, and if the callback calls Close(),
    // the result is false.
    if (onOkButton)
        onOkButton();
    else
        CloseWith(true);
}

void Win2BtnDlg::NotifyClosed() {
    // Has to come first, since the base delivers the answer. After CloseWith(true) there already
    // is one, and this changes nothing.
    SetDefaultAnswer(false);
    AnsweringWindow::NotifyClosed();
}

void Win2BtnDlg::Describe() {
    Class<Win2BtnDlg> c("DeduzUrazod.Windows.Win2BtnDlg");
    c.bases<WindowAbstract>();
    c.method("Initialize", &Win2BtnDlg::Initialize);
    c.method("SetMessageText", &Win2BtnDlg::SetMessageText).optional();
    c.method("SetOkText", &Win2BtnDlg::SetOkText).optional();
    c.method("SetCancelText", &Win2BtnDlg::SetCancelText).optional();
    c.method("SetButtons", &Win2BtnDlg::SetButtons).optional();
    c.field("msgText", &Win2BtnDlg::msgText_).optional().hidden();
}

// --- WinInputText

void WinInputText::Initialize(const OptionalText& message, const OptionalText& ok, const OptionalText& cancel) {
    Win2BtnDlg::Initialize(message, ok, cancel);
    // Has to follow the base call, which for captions without a message sets an empty text through
    // the override below and so activates the object again.
    if (!message) msgText_->Host().SetActive(false);
    inputField_->OnChanged.Add(*this, [this](const std::string&) { Check(); });
    inputField_->OnEnded.Add(*this, [this](const std::string&) {
        // The end of editing counts as OK only together with Enter, and only while the button is
        // usable, so the key can't get past Check().
        if (TheInput().WasPressed(Key::Enter) && btnOk_->IsUsableNow()) OnOkPressed();
    });
}

void WinInputText::SetMessageText(const std::string& text) {
    msgText_->Host().SetActive(true);
    msgText_->SetText(text);
}

void WinInputText::SetInputParams(TextInput::ContentType type, int characterLimit) {
    inputField_->SetContentType(type);
    inputField_->SetLimit(characterLimit);
}

void WinInputText::SetInputValidation(const Func<std::string, std::string, int, std::string>& validate) {
    inputField_->AddFilter([validate](const std::string& text, int index, char32_t character) -> char32_t {
        // Kept in a variable because `first` only refers to its characters; a temporary would be
        // gone by the next line.
        const std::string given = validate(text, index, WriteCharacter(character));
        std::string_view first = given;
        // Only the first character counts, so "AB" inserts 'A'.
        return first.empty() ? 0 : TakeCharacter(first);
    });
}

void WinInputText::SetOkValidation(const Func<bool, std::string>& isGood) {
    isGood_ = isGood;
    // Judges the text that is already in the field; otherwise OK would keep its old state until
    // the next change.
    Check();
}

void WinInputText::Check() {
    if (isGood_) btnOk_->SetInteractable(isGood_(inputField_->GetText()));
}

void WinInputText::OnOkPressed() {
    // Closes by itself only if neither callback is set; otherwise closing is left to them.
    if (!onOkButton && !onTextEntered) return CloseWith(true);
    if (onOkButton) onOkButton();
    if (onTextEntered) onTextEntered(inputField_->GetText());
}

void WinInputText::Describe() {
    Class<WinInputText> c("DeduzUrazod.Windows.WinInputText");
    c.bases<Win2BtnDlg>();
    c.method("Initialize", &WinInputText::Initialize);
    c.property("InputFieldText", +[](const WinInputText& window) { return window.InputField().GetText(); },
               +[](WinInputText& window, const std::string& text) { window.InputField().SetText(text); });
    c.method("ActivateInputField", +[](WinInputText& window) { window.InputField().Focus(); });
    c.method("SetInputParams", &WinInputText::SetInputParams);
    c.method("SetInputValidation", &WinInputText::SetInputValidation);
    c.method("SetOkValidation", &WinInputText::SetOkValidation);
    c.field("onTextEntered", &WinInputText::onTextEntered);
    c.field("inputField", &WinInputText::inputField_).hidden();
}

}  // namespace DeduzUrazod
