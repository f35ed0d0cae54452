/*
 * Asks questions with one or two buttons in the game's dialogs and reports the answer through a
 * callback once the window has closed.
 */
#include "game/startup/message_box.h"

#include "engine/ui/windows/dialogs.h"
#include "platform/base/log.h"

namespace Game {
namespace {

void CheckTitle(const std::string& title) {
    if (!title.empty()) LogWarning("MessageBox: title is not implemented!");
}

}  // namespace

void MessageBox::Message(const std::string& title, const std::string& message, const std::string& btnText,
                         const Action<>& onComplete) {
    CheckTitle(title);
    const auto window = Open<Win1BtnDlg>(message, btnText.empty() ? OptionalText() : btnText);
    // If no window can be opened, the callback still runs, so a caller that waits for it isn't
    // stuck.
    if (!window) return onComplete();
    window->OnClosed.Add(onComplete);
}

void MessageBox::Message(const std::string& title, const std::string& message, const std::string& btnOkText,
                         const std::string& btnCancelText, const Action<int>& onComplete) {
    CheckTitle(title);
    const auto window = Open<Win2BtnDlg>(message, btnOkText, btnCancelText);
    if (!window) return onComplete(0);
    const auto answer = std::make_shared<int>(0);
    // The answer is stored before Close(), because the OnClosed listener below reads it. It's 1
    // for OK, 2 for Cancel, and stays 0 if the window closes without either button.
    const auto answerWith = [window, answer](int button) {
        return Action<>([window, answer, button] {
            *answer = button;
            window->Close();
        });
    };
    window->onOkButton = answerWith(1);
    window->onCancelButton = answerWith(2);
    window->OnClosed.Add([answer, onComplete] { onComplete(*answer); });
}

}  // namespace Game
