/*
 * Connects the event's windows to its state. Each window can be opened with the event, in which
 * case it reads what to show and acts on the event itself, or with explicit data and actions, in
 * which case the caller decides what follows. The event variants check the state first and close
 * at once if there is nothing left to show. Effects are tied to opening, closing or purchase, so
 * the order in which handlers are added and flags are set matters.
 */
#include "game/events/board_game/board_game_windows.h"

#include "engine/core/container.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/settings/tools.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

// --- Invitation

void WinBoardGameJoin::Initialize(const Ref<GameEventBoardGameInfo>& event, const Action<>& onOpened,
                                  const Action<bool>& onClosed) {
    // Without any action, the window calls this method a second time with actions of its own.
    // Passing just one of them already counts as replacing both.
    if (!onOpened && !onClosed) {
        const auto start = [event] {
            // The state is checked when the window has opened, as the run may have been started by
            // other means since.
            if (event->State() == EventState::Active) event->Start();
        };
        Initialize(event, start, [event](bool isAccepted) {
            if (isAccepted && event->State() == EventState::Started) event->SwitchToBoardGame();
        });
        // The invitation is pointless unless the event is waiting to be started. Closing comes
        // after the setup, and OnOpenCompleted() then skips the start.
        if (event->State() != EventState::Active) Close();
        return;
    }
    WinGameEventAbstract::Initialize(event.Get());
    onOpened_ = onOpened;
    // Reads the flag when the window closes, not now, so it tells whether the button was pressed.
    OnClosed.Add(*this, [this, onClosed] { onClosed(isAccepted_); });
}

void WinBoardGameJoin::OnOpenCompleted(bool isForced) {
    WinGameEventInfoAbstract::OnOpenCompleted(isForced);
    // A window that is already closing must not start the run.
    if (!IsClosing()) onOpened_();
}

void WinBoardGameJoin::OnOkPressed() {
    // Has to be set before Close(), because the handler for closing passes it on.
    isAccepted_ = true;
    Close();
}

void WinBoardGameJoin::Describe() {
    Class<WinBoardGameJoin> c("Game.GameEvents.WinBoardGameJoin");
    c.bases<WinGameEventInfoAbstract>();
    c.method("Initialize", &WinBoardGameJoin::Initialize);
}

// --- Result

void WinBoardGameFinish::Initialize(const Ref<GameEventBoardGameInfo>& event) {
    // Remembering the event makes TakePrize() claim the prize from it. The other variant leaves
    // this null, so TakePrize() grants nothing.
    picnic_ = event;
    const auto result = picnic_->LastResult();
    // Empty once the prize has been claimed, so the same result can't be shown for a second claim.
    if (!result) return Close();
    Show(result->rank, result->score, picnic_->GetReward(result->rank));
}

void WinBoardGameFinish::Initialize(const LeaderboardItem& player, const std::shared_ptr<Reward>& reward,
                                    const Action<>& onClosed) {
    Show(player.Rank, player.Score, reward);
    SetPlayerName(player.PlayerName);
    OnClosed.Add(*this, [onClosed] { onClosed(); });
}

void WinBoardGameFinish::Show(int rank, int64_t score, const std::shared_ptr<Reward>& reward) {
    // The base class needs an object, so a missing reward is passed as an empty one. The text
    // still depends on the pointer.
    ShowResult(rank, score, reward ? *reward : Reward());
    text_->SetText(Translated("boardgame_ms", reward ? "REWARD" : "NO_REWARD"));
}

void WinBoardGameFinish::OnOkPressed() {
    // On the board, the button also leaves the event, but only after the window has closed. The
    // handler is added before the base class reacts to the press and keeps its own reference to
    // the event.
    if (picnic_ && Container::Get<IScenesManager>()->CurSceneName() == "boardgame_ms")
        OnClosed.Add(*this, [event = picnic_] { event->Close(); });
    WinContestResult::OnOkPressed();
}

void WinBoardGameFinish::Describe() {
    Class<WinBoardGameFinish> c("Game.GameEvents.WinBoardGameFinish");
    c.bases<WinContestResult>();
    using W = WinBoardGameFinish;
    c.method<void(const Ref<GameEventBoardGameInfo>&)>("Initialize", &W::Initialize);
    c.method<void(const LeaderboardItem&, const std::shared_ptr<Reward>&, const Action<>&)>("Initialize",
                                                                                            &W::Initialize)
        .optional();
}

// --- Ticket offer

// Tickets are only useful during a run, so the offer closes when it ends.
void WinBoardGameOffer::Initialize(const Ref<GameEventBoardGameInfo>& event) {
    const auto& offer = event->OfferInfo();
    // Also covers a window that was queued earlier and opens only after the purchase or the end of
    // the run.
    if (event->State() == EventState::Inactive || event->Run().offerPurchased) return Close();
    event->TimerFinishEvent.Add(*this, [this] {
        if (!IsClosing()) Close();
    });
    Initialize(offer, {});
}

void WinBoardGameOffer::Initialize(const GameEventBoardGameInfo::Offer& offer, const Action<>& onPurchase) {
    rollsText_->SetText(Tools::NumberToString(offer.rolls));
    // The reward is dereferenced, so an offer must have one.
    rewardsPanel_->AddReward(*offer.reward);
    purchase_->Initialize(offer.sku, offer.reward);
    purchase_->OnPurchase.Add(*this, [this, onPurchase](bool isPaid) {
        // After a failed or cancelled payment the window stays open for another try.
        if (!isPaid) return;
        // The timer may have closed the window while the payment was in progress.
        if (!IsClosing()) Close();
        onPurchase();
    });
}

void WinBoardGameOffer::Describe() {
    Class<WinBoardGameOffer> c("Game.GameEvents.WinBoardGameOffer");
    c.bases<WindowAbstract>();
    using W = WinBoardGameOffer;
    c.method<void(const Ref<GameEventBoardGameInfo>&)>("Initialize", &W::Initialize);
    c.method<void(const GameEventBoardGameInfo::Offer&, const Action<>&)>("Initialize", &W::Initialize);
    c.parts<&WinBoardGameOffer::rollsText_, &WinBoardGameOffer::rewardsPanel_, &WinBoardGameOffer::purchase_>();
}

// --- Help

void BGTopPanelHelper::OnCreated() {
    // Both buttons must be bound as parts, since the loop uses them without a check.
    for (const auto& button : {btnPanel_, btnInfo_}) button->OnClick.Add(*this, [] { Open("WinBoardGameHelp"); });
}

void BGTopPanelHelper::Describe() {
    Class<BGTopPanelHelper> c("Game.GameEvents.BGTopPanelHelper");
    c.bases<Component>();
    c.parts<&BGTopPanelHelper::btnPanel_, &BGTopPanelHelper::btnInfo_>();
}

}  // namespace Game::GameEvents
