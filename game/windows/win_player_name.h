// The name by which the guests and other players call the player.
#pragma once
#include "engine/ui/windows/dialogs.h"
#include "game/hud/player_name.h"

namespace Game::Windows {

class WinPlayerName final : public DeduzUrazod::WinInputText, public IWinPlayerName {
  public:
    void Initialize();
    void SetMakeChangeNameRequestsFlag(bool tellsLeaderboards) override { tellsLeaderboards_ = tellsLeaderboards; }
    static void Describe();

  protected:
    void OnCancelPressed() override;
    void OnClosePressed() override;

  private:
    void TakeName(const std::string& typed);

    bool tellsLeaderboards_ = true;
};

// Without blanks at its ends and with single ones inside.
std::string TidyName(const std::string& typed);
// Whether it may follow what is typed already.
bool MayFollowInName(const std::string& text, char32_t character);

}  // namespace Game::Windows
