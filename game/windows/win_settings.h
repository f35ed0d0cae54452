// The settings behind the gear.
#pragma once
#include "engine/ui/windows/window_abstract.h"

namespace Game {
class IGameOptions;
}

namespace Game::Windows {

class WinSettings final : public DeduzUrazod::WindowAbstract {
  public:
    void Initialize();
    void OnClose(bool isForced) override;
    static void Describe();

  private:
    void BindLink(Button& button, const char* key);
    void ShowWho();

    Ref<Toggle> tglSound_, tglMusic_, tglVibration_;
    Ref<Text> gameVersion_, playerId_;
    Ref<Button> btnChangeName_, btnTerms_, btnPolicy_, btnCopyId_, btnWorkshop_;
    std::shared_ptr<IGameOptions> options_;
};

}  // namespace Game::Windows
