/*
 * Shows a message with one or two buttons and returns the answer by callback or as a task. The
 * MessageAsync() functions are built on the virtual Message() overloads, so they work with
 * whatever box the provider holds. Between them the answer travels as a number, which is turned
 * into a bool or an enum value only at the end.
 */
#include "engine/core/message_boxes.h"

#include "platform/system_ui/system_ui.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

Task<> IMessageBox::MessageAsync(const std::string& title, const std::string& message, const std::string& btnText) {
    // The callback shares the promise, since it may run after this function has returned. The task
    // finishes only when the box calls back, so an implementation of Message() must call
    // onComplete however it is closed.
    const auto closed = std::make_shared<Promise<void>>();
    Message(title, message, btnText, [closed] { closed->Resolve(); });
    return closed->Wait();
}

Task<std::optional<bool>> IMessageBox::MessageAsync(const std::string& title, const std::string& message,
                                                    const std::string& btnOkText, const std::string& btnCancelText) {
    const auto answer = std::make_shared<Promise<std::optional<bool>>>();
    // 0 becomes nullopt, 1 true and any other number false.
    Message(title, message, btnOkText, btnCancelText,
            [answer](int button) { answer->Resolve(button == 0 ? std::nullopt : std::optional(button == 1)); });
    return answer->Wait();
}

void MessageBoxNative::Message(const std::string& title, const std::string& message, const std::string& btnText,
                               const Action<>& onComplete) {
    // The answer is ignored: closing the dialog in another way completes it just like the button.
    // The action is captured by value, because the dialog can outlast the caller's reference.
    system_ui::ShowDialog({.title = title, .message = message, .yes = btnText},
                          [onComplete](system_ui::DialogAnswer) { onComplete(); });
}

void MessageBoxNative::Message(const std::string& title, const std::string& message, const std::string& btnOkText,
                               const std::string& btnCancelText, const Action<int>& onComplete) {
    using system_ui::DialogAnswer;
    system_ui::ShowDialog({.title = title, .message = message, .yes = btnOkText, .no = btnCancelText},
                          [onComplete](DialogAnswer answer) {
        // The second button arrives as No and is passed on as 2, which MessageAsync() turns into
        // false; an answer that is neither Yes nor No becomes 0.
        onComplete(answer == DialogAnswer::Yes ? 1 : answer == DialogAnswer::No ? 2 : 0);
    });
}

void MessageBoxProvider::SetMessageBox(std::shared_ptr<IMessageBox> messageBox) {
    if (messageBox == current_) return;
    // Code that still holds the old box from Current() keeps it alive. The native box has no
    // state, so a new one is as good as the first.
    current_ = messageBox ? std::move(messageBox) : std::make_shared<MessageBoxNative>();
}

namespace {

// The system's dialogs, which work before there are windows.
struct NativeDialog {
    enum class NativeDialogResult { Yes, No, Rated, Remind, Declined, Closed };  // dialogs only return the first two

    static void Message(const std::optional<std::string>& title, const std::string& message, const std::string& btnText,
                        const Action<>& onComplete) {
        // The box is a temporary that is gone after this statement, even if the dialog is still
        // open. That works because its callbacks capture only onComplete and not the box. A box
        // set on the provider isn't used here.
        MessageBoxNative().Message(title.value_or(""), message, btnText, onComplete);
    }
    static void Create(const std::optional<std::string>& title, const std::string& message, const std::string& yes,
                       const std::string& no, const Action<NativeDialogResult>& onComplete) {
        MessageBoxNative().Message(title.value_or(""), message, yes, no, [onComplete](int button) {
            // 0 and 2 both become No, so a dialog closed without a choice counts as refused.
            onComplete(button == 1 ? NativeDialogResult::Yes : NativeDialogResult::No);
        });
    }
};

void DescribeNativeDialog() {
    using Result = NativeDialog::NativeDialogResult;
    Enumeration<Result> result("DeduzUrazod.NativeDialog.NativeDialogResult");
    result.value("Yes", Result::Yes);
    result.value("No", Result::No);
    result.value("Rated", Result::Rated);
    result.value("Remind", Result::Remind);
    result.value("Declined", Result::Declined);
    result.value("Closed", Result::Closed);
    Class<NativeDialog> dialog("DeduzUrazod.NativeDialog");
    dialog.staticMethod("Message", &NativeDialog::Message).optional();
    dialog.staticMethod("Create", &NativeDialog::Create).optional();
}

}  // namespace

void IMessageBox::Describe() {
    // NativeDialog is local to this file, so its description has to be started from here.
    DescribeNativeDialog();
    Class<IMessageBox> box("DeduzUrazod.IMessageBox");
    using One = void(const std::string&, const std::string&, const std::string&, const Action<>&);
    using Two =
        void(const std::string&, const std::string&, const std::string&, const std::string&, const Action<int>&);
    // The signature picks the overload, since the name Message alone would be ambiguous.
    box.method<One>("Message", &IMessageBox::Message).optional();
    box.method<Two>("Message", &IMessageBox::Message).optional();
    Class<IMessageBoxProvider> provider("DeduzUrazod.IMessageBoxProvider");
    provider.property("Current", &IMessageBoxProvider::Current);
    provider.method("SetMessageBox", &IMessageBoxProvider::SetMessageBox).optional();
    Class<MessageBoxNative> native("DeduzUrazod.MessageBoxNative");
    native.bases<IMessageBox>();
    native.constructor<>();
}

}  // namespace DeduzUrazod
