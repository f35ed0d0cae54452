#include "game/windows/win_player_name.h"

#include "engine/core/container.h"
#include "engine/database/data_access.h"
#include "engine/services/account/leaderboard.h"
#include "game/economy/player.h"
#include "platform/base/patterns.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"

namespace Game::Windows {

// While this is false, the player is asked for a name before each tournament.
static bool HasChosenName() { return DataAccess::GlobalValueIsExists(PlayerNameKey); }

std::string TidyName(const std::string& typed) {
    std::string name;
    for (const char c : typed) {
        if (c != ' ' || (!name.empty() && name.back() != ' ')) name += c;
    }
    if (name.ends_with(' ')) name.pop_back();
    return name;
}

bool MayFollowInName(const std::string& text, char32_t character) {
    constexpr std::u32string_view refused = U"<>'\"/\\%&;=^*{}?#()+:\u00A0";  // the last one is a non-breaking space
    if (character == ' ') return !text.empty() && !text.ends_with(' ');
    return !refused.contains(character);
}

// Accepts all characters of the text's own font, but only letters of the fallback font: its symbols would become boxes,
// and its spaces an invisible name.
static bool IsShown(const Text& text, char32_t character) {
    static const Pattern letter(R"(\p{L})");
    return text.HasCharacter(character) || (letter.IsIn(WriteCharacter(character)) && text.CanShow(character));
}

void WinPlayerName::Initialize(const OptionalText& message, const OptionalText& ok, const OptionalText& cancel) {
    const auto player = Container::Get<IPlayerGame>();
    InputField().AddFilter([text = msgText_](const std::string& typed, int, char32_t character) -> char32_t {
        if (character == 0x3000) character = ' ';  // ideographic space, from Japanese keyboards
        return MayFollowInName(typed, character) && IsShown(*text, character) ? character : 0;
    });
    SetOkValidation([](const std::string& typed) { return !TidyName(typed).empty(); });
    onTextEntered = {*this, &WinPlayerName::TakeName};
    WinInputText::Initialize(message.value_or(GetString("TEXT")), ok, cancel);
    if (player->Name() != player->DefaultName()) InputField().SetText(player->Name());
    InputField().Focus();
}

void WinPlayerName::TakeName(const std::string& typed) {
    const auto player = Container::Get<IPlayerGame>();
    const std::string name = TidyName(typed);
    if (!name.empty() && (name != player->Name() || !HasChosenName())) {
        player->SetName(name);
        if (updatesLeaderboards_) Container::Get<ILeaderboardService>()->UpdatePlayer(name).RunDetached();
    }
    Close();
}

// A player who cancels keeps their current name, which counts as chosen from then on.
void WinPlayerName::OnCancelPressed() {
    const auto player = Container::Get<IPlayerGame>();
    if (!HasChosenName()) player->SetName(player->Name());
    WinInputText::OnCancelPressed();
}

void WinPlayerName::OnClosePressed() { OnCancelPressed(); }

void WinPlayerName::Describe() {
    Class<WinPlayerName> c("Game.Windows.WinPlayerName");
    c.bases<WinInputText>();
    c.method("Initialize", &WinPlayerName::Initialize);
    c.method("SetMakeChangeNameRequestsFlag", &WinPlayerName::SetMakeChangeNameRequestsFlag);
}

}  // namespace Game::Windows
