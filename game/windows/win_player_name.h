// Asks for the player's name, which guests and other players use.
#pragma once
#include <string>

#include "engine/ui/windows/dialogs.h"
#include "game/hud/player_name.h"

namespace Game::Windows {

class WinPlayerName final : public WinInputText, public IWinPlayerName {
  public:
    void Initialize(const OptionalText& message = {}, const OptionalText& ok = {}, const OptionalText& cancel = {});
    void SetMakeChangeNameRequestsFlag(bool updatesLeaderboards) override {
        updatesLeaderboards_ = updatesLeaderboards;
    }
    static void Describe();

  protected:
    void OnCancelPressed() override;
    void OnClosePressed() override;

  private:
    void TakeName(const std::string& typed);

    bool updatesLeaderboards_ = true;
};

// Removes leading and trailing spaces, and reduces others to a single one.
std::string TidyName(const std::string& typed);
// Returns whether the character may follow the text that was typed so far.
bool MayFollowInName(const std::string& text, char32_t character);

}  // namespace Game::Windows
