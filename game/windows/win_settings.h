// The settings window, which the gear button opens.
#pragma once
#include <memory>

#include "engine/ui/windows/window_abstract.h"

namespace Game {
class ICloudHelper;
class IGameOptions;
}  // namespace Game

namespace Game::Windows {

class WinSettings final : public WindowAbstract {
  public:
    void Initialize();
    static void Describe();

  private:
    void BindLink(Button& button, const char* key);
    void ShowPlayerId();
    void ShowAccount();  // whether the garden is saved online, and with which account
    Task<> SignOut();
    Task<> SendLogs();

    Ref<Toggle> tglSound_, tglMusic_, tglVibration_;
    Ref<Text> gameVersion_, playerId_;
    Ref<Button> btnLogIn_, btnLogOut_;
    Ref<Image> btnLogOutIcon_;
    Ref<Button> btnChangeName_, btnResetGame_, btnTerms_, btnPolicy_, btnCopyId_;
    std::shared_ptr<IGameOptions> options_;
    std::shared_ptr<ICloudHelper> cloud_;
    int copies_ = 0;  // how often the player's ID was copied: the fifth time sends the logs
};

}  // namespace Game::Windows
