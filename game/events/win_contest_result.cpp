/*
 * Fills in the player's result and hands out the prize when the button is pressed. A derived
 * window calls ShowResult() with rank, score and prize, and supplies TakePrize(), which runs
 * through the reward panel before the window closes.
 */
#include "game/events/win_contest_result.h"

#include "engine/core/container.h"
#include "game/economy/player_game.h"
#include "game/settings/tools.h"
#include "platform/audio/audio.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

void WinContestResult::ShowResult(int rank, int64_t score, const Reward& prize) {
    rank_ = rank;
    rankPanel_->SetRank(rank);
    scoreText_->SetText(Tools::NumberToString(score));
    playerNameText_->SetPlainText(Container::Get<IPlayerGame>()->Name());
    rewardPanel_->AddReward(prize);
    rewardPanel_->Host().SetActive(!prize.IsEmpty());
    btnOk_->Label()->SetText(Translated("common", prize.IsEmpty() ? "BTN_OK" : "BTN_CLAIM"));
}

void WinContestResult::SetPlayerName(const std::string& name) {
    // To be called after ShowResult(), which writes the current name over it.
    if (!name.empty()) playerNameText_->SetPlainText(name);
}

void WinContestResult::OnOpenCompleted(bool isForced) {
    WinGameEventInfoAbstract::OnOpenCompleted(isForced);
    // Silent without a result (rank 0) or when the opening was forced. Ranks 1 to 3 get the
    // winner's sound.
    if (rank_ > 0 && !isForced) audio::Play(rank_ <= 3 ? "common:contest_won" : "common:contest_result");
}

void WinContestResult::OnOkPressed() {
    // The panel gets the granting as a callback, whose result tells it whether the prize was
    // stored.
    rewardPanel_->Take([this] { return TakePrize(); });
    Close();
}

void WinContestResult::Describe() {
    Class<WinContestResult> c("Game.GameEvents.WinContestResult");
    c.bases<WinGameEventInfoAbstract>();
    c.parts<&WinContestResult::rankPanel_, &WinContestResult::scoreText_, &WinContestResult::playerNameText_,
            &WinContestResult::rewardPanel_>();
}

}  // namespace Game::GameEvents
