// Message boxes for the player: native dialogs, until the game registers its own windows.
//     const auto boxes = Container::Get<IMessageBoxProvider>();
//     if (co_await boxes->Current()->MessageAsync("", "Leave?", "Leave", "Stay") == true) ...
#pragma once
#include <memory>
#include <optional>
#include <string>

#include "platform/base/action.h"
#include "platform/base/task.h"

namespace DeduzUrazod {

class IMessageBox {
  public:
    virtual ~IMessageBox() = default;
    virtual void Message(const std::string& title, const std::string& message, const std::string& btnText,
                         const Action<>& onComplete) = 0;
    // Calls back with 1 for the first button, 2 for the second, 0 if the box was closed otherwise.
    virtual void Message(const std::string& title, const std::string& message, const std::string& btnOkText,
                         const std::string& btnCancelText, const Action<int>& onComplete) = 0;

    Task<> MessageAsync(const std::string& title, const std::string& message, const std::string& btnText);
    // Returns true for the first button, false for the second, nullopt if the box was closed otherwise.
    Task<std::optional<bool>> MessageAsync(const std::string& title, const std::string& message,
                                           const std::string& btnOkText, const std::string& btnCancelText);
    static void Describe();
};

class MessageBoxNative : public IMessageBox {
  public:
    void Message(const std::string& title, const std::string& message, const std::string& btnText,
                 const Action<>& onComplete) override;
    void Message(const std::string& title, const std::string& message, const std::string& btnOkText,
                 const std::string& btnCancelText, const Action<int>& onComplete) override;
};

class IMessageBoxProvider {
  public:
    virtual ~IMessageBoxProvider() = default;
    virtual std::shared_ptr<IMessageBox> Current() const = 0;                 // never null
    virtual void SetMessageBox(std::shared_ptr<IMessageBox> messageBox) = 0;  // null restores the native dialogs
};

class MessageBoxProvider final : public IMessageBoxProvider {
  public:
    std::shared_ptr<IMessageBox> Current() const override { return current_; }
    void SetMessageBox(std::shared_ptr<IMessageBox> messageBox) override;

  private:
    std::shared_ptr<IMessageBox> current_ = std::make_shared<MessageBoxNative>();
};

}  // namespace DeduzUrazod
