#include "engine/core/message_boxes.h"

#include "platform/system_ui/system_ui.h"

namespace DeduzUrazod {

Task<> IMessageBox::MessageAsync(const std::string& title, const std::string& message, const std::string& btnText) {
    const auto closed = std::make_shared<Promise<void>>();
    Message(title, message, btnText, [closed] { closed->Resolve(); });
    return closed->Wait();
}

Task<std::optional<bool>> IMessageBox::MessageAsync(const std::string& title, const std::string& message,
                                                    const std::string& btnOkText, const std::string& btnCancelText) {
    const auto answer = std::make_shared<Promise<std::optional<bool>>>();
    Message(title, message, btnOkText, btnCancelText,
            [answer](int button) { answer->Resolve(button == 0 ? std::nullopt : std::optional(button == 1)); });
    return answer->Wait();
}

void MessageBoxNative::Message(const std::string& title, const std::string& message, const std::string& btnText,
                               const Action<>& onComplete) {
    system_ui::ShowDialog({.title = title, .message = message, .yes = btnText},
                          [onComplete](system_ui::DialogAnswer) { onComplete(); });
}

void MessageBoxNative::Message(const std::string& title, const std::string& message, const std::string& btnOkText,
                               const std::string& btnCancelText, const Action<int>& onComplete) {
    using system_ui::DialogAnswer;
    system_ui::ShowDialog({.title = title, .message = message, .yes = btnOkText, .no = btnCancelText},
                          [onComplete](DialogAnswer answer) {
        onComplete(answer == DialogAnswer::Yes ? 1 : answer == DialogAnswer::No ? 2 : 0);
    });
}

void MessageBoxProvider::SetMessageBox(std::shared_ptr<IMessageBox> messageBox) {
    if (messageBox == current_) return;
    current_ = messageBox ? std::move(messageBox) : std::make_shared<MessageBoxNative>();
}

}  // namespace DeduzUrazod
