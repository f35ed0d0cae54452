#include "game/hud/leaderboard_rows.h"

#include <fmt/format.h>

#include "game/settings/tools.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {
namespace {

// Case-insensitive, and the same on every device.
uint32_t HashOf(const std::string& id) {
    // 32-bit FNV-1a; the multiplication wraps around, as intended for unsigned numbers.
    uint32_t hash = 2166136261;
    for (const char c : id) hash = (hash ^ static_cast<uint8_t>(LowerCase(c))) * 16777619;
    return hash;
}

}  // namespace

// --- Rank

void LeaderboardItemUIRank::SetRank(int rank) {
    const std::string number = Tools::NumberToString(rank);
    // With three special labels, rank 2 uses rankText_[1], while ranks 0 and 4 use defText_.
    const bool isSpecial = rank >= 1 && rank <= std::ssize(rankText_);
    // Switches off the other labels too, since FillAnim calls this repeatedly with changing ranks.
    for (int i = 0; i < std::ssize(rankText_); i++) rankText_[i]->Host().SetActive(rank == i + 1);
    defText_->Host().SetActive(!isSpecial);
    (isSpecial ? rankText_[rank - 1] : defText_)->SetText(number);
}

void LeaderboardItemUIRank::Describe() {
    Class<LeaderboardItemUIRank> c("Game.GameEvents.LeaderboardItemUIRank");
    c.bases<Component>();
    c.parts<&LeaderboardItemUIRank::rankText_, &LeaderboardItemUIRank::defText_>();
}

// --- Row

void LeaderboardItemUIBase::Setup(const LeaderboardItem& item, const std::string& defPlayerName) {
    const bool isUnnamed = item.PlayerName == defPlayerName;
    // The same id gives the same number and face each time. A hash of 5000 gives the number 5
    // (5000 % 999) and the face at index 5 (5000 / 999 % 11), the hamster. Remainder and quotient
    // are used so that the number doesn't determine the face.
    const uint32_t hash = HashOf(item.PlayerId);
    SetInfo(item, isUnnamed ? fmt::format("{} {}", defPlayerName, hash % 999) : item.PlayerName);
    // The rabbit is reserved for the player.
    constexpr const char* faces[] = {"fox", "panda", "cat",  "tiger", "frog", "hamster",
                                     "dog", "mouse", "lion", "bear",  "koala"};
    if (face_) face_->SetSprite(std::string("guests:") + faces[hash / 999 % std::size(faces)]);
}

// Leaves face_ as it is.
void LeaderboardItemUIBase::SetupAsPlayer(const LeaderboardItem& item, const std::string& curPlayerName) {
    SetInfo(item, curPlayerName);
}

void LeaderboardItemUIBase::SetInfo(const LeaderboardItem& item, const std::string& name) {
    rankPanel_->SetRank(item.Rank);
    scoreText_->SetText(Tools::NumberToString(item.Score));
    UpdatePlayerName(name);
}

void LeaderboardItemUIBase::Land() {
    if (!landed_) return;
    // Off and on again, so that whatever starts on activation starts anew even if the object was
    // already active.
    landed_->SetActive(false);
    landed_->SetActive(true);
}

void LeaderboardItemUIBase::Describe() {
    Class<LeaderboardItemUIBase> c("Game.GameEvents.LeaderboardItemUIBase");
    c.bases<Component>();
    c.parts<&LeaderboardItemUIBase::rankPanel_, &LeaderboardItemUIBase::playerNameText_,
            &LeaderboardItemUIBase::scoreText_, &LeaderboardItemUIBase::raycastBlocker_,
            &LeaderboardItemUIBase::content_>();
    // These two may be absent from a row, hence the null checks in Setup and Land.
    c.field("face", &LeaderboardItemUIBase::face_).hidden().optional();
    c.field("landed", &LeaderboardItemUIBase::landed_).hidden().optional();
}

}  // namespace Game::GameEvents
