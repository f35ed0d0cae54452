// The name by which the guests and other players call the player.
#pragma once
#include "engine/ui/windows/dialogs.h"

namespace Game::Windows {

class WinPlayerName final : public DeduzUrazod::WinInputText {
  public:
    void Initialize();
    static void Describe();

  protected:
    void OnCancelPressed() override;
    void OnClosePressed() override;

  private:
    void TakeName(const std::string& typed);
};

// Without blanks at its ends and with single ones inside.
std::string TidyName(const std::string& typed);
// Whether it may follow what is typed already.
bool MayFollowInName(const std::string& text, char32_t character);

}  // namespace Game::Windows
