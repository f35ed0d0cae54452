#pragma once
#include <string>

#include "engine/core/message_boxes.h"

namespace Game {

// Shows questions in windows of the game, as soon as these can be opened.
class MessageBox final : public IMessageBox {
  public:
    void Message(const std::string& title, const std::string& message, const std::string& btnText,
                 const Action<>& onComplete) override;
    void Message(const std::string& title, const std::string& message, const std::string& btnOkText,
                 const std::string& btnCancelText, const Action<int>& onComplete) override;
};

}  // namespace Game
