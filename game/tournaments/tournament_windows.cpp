/*
 * Drives the tournament windows: joining, the leaderboard with its gifts, and the result. The
 * windows initialize their base first, then fill in texts or hand the leaderboard to
 * TournamentView. In the merge leaderboard, the first response starts GiveGifts, a coroutine that
 * alternates between filling the bar and opening reward windows, and at its end unlocks the flight
 * of the player's row. The result window shows two rewards as one and pays them in TakePrize,
 * together with the removal of the stored result.
 */
#include "game/tournaments/tournament_windows.h"

#include "engine/database/data_requester.h"
#include "engine/ui/windows/dialogs.h"
#include "game/hud/counters.h"
#include "game/rewards/currency_helper.h"
#include "game/settings/tools.h"
#include "platform/audio/audio.h"
#include "platform/base/cleanup.h"
#include "platform/base/format.h"
#include "platform/effects/skeleton.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

// --- Invitation

void WinTournamentJoinAbstract::Initialize(const Ref<TournamentEvent>& event) {
    const auto [points, needed] = event->GetCurJoinProgress();
    const auto joinOrClose = [this](const Ref<WinTournamentJoinAbstract>&) {
        // The progress is read again at the press, because points may have come in since the
        // window opened. With 40 of 50 points the button closes the window; with 50 of 50 it
        // joins, even if the label was set earlier.
        const auto [points, needed] = tournament_->GetCurJoinProgress();
        if (points < needed) return Close();
        // A press while the request is still pending does nothing; a new task here would replace
        // the running one.
        if (joining_.IsDone()) joining_ = Join();
    };
    Initialize(event, {*this, joinOrClose}, needed, points, points >= needed);
}

// mayJoin alone selects the texts and the label of the button. The two numbers are just printed,
// so the caller must pass values that agree with it.
void WinTournamentJoinAbstract::Initialize(const Ref<TournamentEvent>& event,
                                           const Action<const Ref<WinTournamentJoinAbstract>&>& onOk, int64_t needed,
                                           int64_t points, bool mayJoin) {
    WinGameEventAbstract::Initialize(event);
    tournament_ = event;
    onOk_ = onOk;
    const std::string icon = event->CurrencyIcon();
    const Color shown = scoreColor_ == Color{0, 0, 0, 0} ? text_->GetColor() : scoreColor_;
    // Rounding matters: 0x0B / 255.0f * 255 may come out just below 11, and a plain cast would
    // then make it 10. The default colour gives 0B7A6E.
    const auto channel = [](float value) { return static_cast<int>(std::lround(value * 255)); };
    const std::string color = fmt::format("{:02X}{:02X}{:02X}", channel(shown.r), channel(shown.g), channel(shown.b));
    text_->SetText(mayJoin ? Format(GetString("TEXT_JOIN"), icon)
                           : Format(GetString("TEXT_NEED"), color, Tools::NumberToString(needed), icon));
    text2_->Host().SetActive(!mayJoin);
    if (!mayJoin) text2_->SetText(Format(GetString("TEXT_HAVE"), color, Tools::NumberToString(points), icon));
    btnOk_->Label()->SetText(Translated("common", mayJoin ? "BTN_JOIN" : "BTN_OK"));
}

void WinTournamentJoinAbstract::OnOkPressed() {
    if (onOk_)
        onOk_(this);
    else
        Close();
}

Task<> WinTournamentJoinAbstract::Join() {
    BeginWaiting();
    // Holds a checked reference instead of a bare this, since the window may be gone when the
    // cleanup runs.
    Cleanup joined([window = Ref<WinTournamentJoinAbstract>(this)] {
        if (window) window->EndWaiting();
    });
    const SearchTournamentState state = co_await tournament_->Join();
    joined.Run();
    if (IsClosing()) co_return;  // the tournament has ended meanwhile
    // Whatever the state, the window closes unless the network failed. Then it stays open, so the
    // player can press the button again.
    if (state != SearchTournamentState::NetworkError) co_return Close();
    Open<Win1BtnDlg>(Translated("common", "INTERNET_CONNECT_ERROR"));
}

void WinTournamentJoinAbstract::OnInfoClick() {
    Open<Win1BtnDlg>(Format(GetString("HOW_TO_PLAY"), tournament_->CurrencyIcon()));
}

void WinTournamentJoinAbstract::Describe() {
    Class<WinTournamentJoinAbstract> c("Game.GameEvents.WinTournamentJoinAbstract");
    c.bases<WinGameEventInfoAbstract>();
    using W = WinTournamentJoinAbstract;
    // Both overloads share one name for scripts, so the signature is spelt out to select the
    // function. It must be kept in step with the declaration.
    c.method<void(const Ref<TournamentEvent>&, const Action<const Ref<W>&>&, int64_t, int64_t, bool)>("Initialize",
                                                                                                      &W::Initialize);
    c.method<void(const Ref<TournamentEvent>&)>("Initialize", &W::Initialize);
    c.parts<&WinTournamentJoinAbstract::text2_>();
    c.field("scoreColor", &WinTournamentJoinAbstract::scoreColor_).hidden();
    Class<WinMergeTournamentJoin>("Game.GameEvents.WinMergeTournamentJoin").bases<WinTournamentJoinAbstract>();
    Class<WinEndgameTournamentJoin>("Game.GameEvents.WinEndgameTournamentJoin").bases<WinTournamentJoinAbstract>();
}

// --- Leaderboard

void WinTournamentScore::Describe() {
    Class<WinTournamentScore> c("Game.GameEvents.WinTournamentScore");
    c.bases<WinGameEventAbstract>();
    c.parts<&WinTournamentScore::customBack_, &WinTournamentScore::tournamentView_>();
}

void WinEndgameTournamentScore::Initialize(const Ref<TournamentEvent>& event, const TournamentView::Request& request,
                                           const TournamentView::Prizes& prizes) {
    WinGameEventAbstract::Initialize(event);
    tournament_ = event;
    tournamentView_->Initialize(*event, request, prizes);
}

void WinEndgameTournamentScore::OnInfoClick() {
    Open<Win1BtnDlg>(Format(GetString("HOW_TO_PLAY"), tournament_->CurrencyIcon()));
}

void WinEndgameTournamentScore::Describe() {
    Class<WinEndgameTournamentScore> c("Game.GameEvents.WinEndgameTournamentScore");
    c.bases<WinTournamentScore>();
    c.method("Initialize", &WinEndgameTournamentScore::Initialize);
}

void WinMergeTournamentScore::Initialize(const Ref<GameEventMergeTournamentInfo>& event,
                                         const TournamentView::Request& request, const TournamentView::Prizes& prizes) {
    WinGameEventAbstract::Initialize(event);
    tournament_ = event;
    const GiftTrack& gifts = event->Gifts();
    waypointsPanel_->SetActive(gifts.Count() > 0);
    // Without gifts, the row's flight isn't locked and GiveGifts doesn't run. ShowGift needs at
    // least one gift, so its button is connected after this return.
    if (gifts.Count() == 0) return tournamentView_->Initialize(*event, request, prizes);
    waypointReward_->OnClick.Add(*this, &WinMergeTournamentScore::ShowGift);
    ShowProgress(gifts.HasGift() ? gifts.GetHandledWaypointProgress() : gifts.GetWaypointProgress());
    // Must precede the view's Initialize; otherwise a response could start the row's flight while
    // gifts are still waiting. GiveGifts releases the lock at its end.
    tournamentView_->SetLockRankAnimation(gifts.HasGift());
    tournamentView_->Initialize(*event, request, prizes, [this] { GiveGifts().RunDetached(); });
}

void WinMergeTournamentScore::ShowProgress(GiftTrack::Progress progress) {
    const GiftTrack& gifts = tournament_->Gifts();
    // The slider has its own units: a fraction of 0.25 with a maximum of 200 sets 50.
    progressSlider_->SetValue(progress.Fraction() * progressSlider_->Maximum());
    progressText_->SetText(Format(GetString("GIFTS_COUNTER"), gifts.HandledWaypointIndex() + 1, gifts.Count()));
    // With 4 gifts, index 3 is the last: 3 + 1 < 4 is false, so the box stops moving. Play comes
    // first, because the time scale of 0 then freezes the animation it started.
    if (gifts.HandledWaypointIndex() + 1 < gifts.Count()) return;
    auto* box = waypointReward_->Host().GetInChildren<Skeleton>();
    box->Play("idle");  // upright
    box->SetTimeScale(0);
}

// Shows what the next gift contains.
void WinMergeTournamentScore::ShowGift() {
    const GiftTrack& gifts = tournament_->Gifts();
    // The index may lie past the end once all gifts are reached. With 4 gifts, 4 becomes 3 and the
    // last gift stays on show.
    const auto& gift = gifts.WaypointsData()[std::min(gifts.CurWaypointIndex(), gifts.Count() - 1)];
    Container::Get<IWindowsManager>()->OpenWindowPopUp("WinRewardContent", {TheInput().PointerPosition(), gift.Reward});
}

// Each gift is stored before its window opens. That is never above the help, which the player may also open while the
// bar fills.
Task<> WinMergeTournamentScore::GiveGifts() {
    const auto counters = Container::Get<UI::ICurrencyUIHandlersManager>();
    float delay = 0.1f;  // of the first movement only
    while (tournament_->Gifts().HasGift()) {
        co_await WaitUntilOnTop();
        co_await Fill(1, std::exchange(delay, 0));
        // A window may have opened while the bar was filling, hence the second wait. The check for
        // closing comes after it, just before the gift is stored.
        co_await WaitUntilOnTop();
        if (IsClosing()) co_return;  // the gift waits for the next visit
        audio::Play("common:gift_reached");
        // Held back before the gift is stored, so that the counters don't show the new amount
        // ahead of the reward window. The two paths below that open no window resume them.
        counters->SuspendUpdate();
        const auto gift = tournament_->HandleWaypointReward(tournament_->Gifts().HandledWaypointIndex() + 1);
        if (!gift) co_return counters->ResumeUpdate();
        // Read after the gift was handled, so that the index already includes it. After the last
        // gift the bar stays full; otherwise it starts empty for the next one.
        const bool isLast = tournament_->Gifts().HandledWaypointIndex() + 1 == tournament_->Gifts().Count();
        ShowProgress({isLast ? 1 : 0, 1});
        const auto window = Open("WinReward", {gift});
        if (!window) {
            counters->ResumeUpdate();
            continue;
        }
        // Shared between the coroutine and the listener, since either may outlive the other.
        const auto closed = std::make_shared<Promise<void>>();
        window->OnClosed.Add(*this, [closed] { closed->Resolve(); });
        co_await closed->Wait();
    }
    // If no gift was due, the delay is still 0.1 here; after a gift it is 0.
    co_await Fill(tournament_->Gifts().GetWaypointProgress().Fraction(), delay);
    tournament_->ResetHandledActivities();
    tournamentView_->SetLockRankAnimation(false);
}

Task<> WinMergeTournamentScore::WaitUntilOnTop() {
    while (Container::Get<IWindowsManager>()->LastWindowId() != Id()) co_await NextFrame();
}

Task<> WinMergeTournamentScore::Fill(float to, float delay) {
    const float maximum = progressSlider_->Maximum(), from = progressSlider_->Value() / maximum;
    constexpr float secondsForAll = 6, maxSeconds = 1.1f;
    // The bar moves only forwards, which also keeps the duration below positive.
    if (to <= from) co_return;
    // The duration grows with the distance up to a cap: from 0.4 to 0.5 takes 0.6 seconds, while
    // from 0.5 to 1 would take 3 and is cut to 1.1.
    co_await Movements().Play(
        {.seconds = std::min((to - from) * secondsForAll, maxSeconds),
         .delay = delay,
         .ease = Ease::InOutSine,
         .target = progressSlider_,
         .step = [this, from, to, maximum](float t) { progressSlider_->SetValue(Lerp(from, to, t) * maximum); }});
}

void WinMergeTournamentScore::OnInfoClick() { Open("WinMergeTournamentHelp"); }

void WinMergeTournamentScore::Describe() {
    Class<WinMergeTournamentScore> c("Game.GameEvents.WinMergeTournamentScore");
    c.bases<WinTournamentScore>();
    c.method("Initialize", &WinMergeTournamentScore::Initialize);
    c.parts<&WinMergeTournamentScore::waypointsPanel_, &WinMergeTournamentScore::waypointReward_,
            &WinMergeTournamentScore::progressSlider_, &WinMergeTournamentScore::progressText_>();
}

void WinMergeTournamentHelp::Describe() {
    Class<WinMergeTournamentHelp> c("Game.GameEvents.WinMergeTournamentHelp");
    c.bases<WindowAbstract>();
}

// --- Result

void WinTournamentFinish::Initialize(const std::shared_ptr<TournamentResultModel>& result) {
    // Keeping the result makes this window the one that pays: TakePrize grants nothing if result_
    // is null, as it is after the other overload.
    result_ = result;
    Show(result->Rank, result->Score, result->Prize, result->OnTheWay);
}

void WinTournamentFinish::Initialize(const LeaderboardItem& player, const std::shared_ptr<Reward>& prize,
                                     const std::shared_ptr<Reward>& onTheWay, const Action<>& onClosed) {
    Show(player.Rank, player.Score, prize, onTheWay);
    SetPlayerName(player.PlayerName);
    OnClosed.Add(*this, [onClosed] { onClosed(); });
}

void WinTournamentFinish::Show(int rank, int64_t score, const std::shared_ptr<Reward>& prize,
                               const std::shared_ptr<Reward>& onTheWay) {
    WinGameEventAbstract::Initialize({});
    // The sum serves the display. The two rewards stay as they are, and TakePrize pays each from
    // the result.
    Reward all;
    if (prize) all.AddReward(*prize);
    if (onTheWay) all.AddReward(*onTheWay);
    ShowResult(rank, score, all);
    text_->SetText(GetString(all.IsEmpty() ? "NO_REWARD" : "REWARD"));
}

bool WinTournamentFinish::TakePrize() {
    if (!result_) return true;
    const auto payer = Container::Get<ICurrencyHelper>();
    // The payments and the removal of the result form one transaction. Without it, an interruption
    // could leave a paid prize on offer again, or remove the result unpaid.
    db::UnitOfWork work(DataRequesterLocal::Connection());
    if (result_->Prize) payer->Reward(*result_->Prize);
    if (result_->OnTheWay) payer->Reward(*result_->OnTheWay);
    result_->Destroy();
    return work.Commit();
}

void WinTournamentFinish::Describe() {
    Class<WinTournamentFinish> c("Game.GameEvents.WinTournamentFinish");
    c.bases<WinContestResult>();
    using W = WinTournamentFinish;
    using Prize = const std::shared_ptr<Reward>&;
    c.method<void(const std::shared_ptr<TournamentResultModel>&)>("Initialize", &W::Initialize);
    c.method<void(const LeaderboardItem&, Prize, Prize, const Action<>&)>("Initialize", &W::Initialize).optional();
    // Only one of the two tournaments has gifts on the way.
    c.method("Initialize", +[](W& window, const LeaderboardItem& player, Prize prize, const Action<>& onClosed) {
        window.Initialize(player, prize, nullptr, onClosed);
    }).optional();
    Class<WinMergeTournamentFinish>("Game.GameEvents.WinMergeTournamentFinish").bases<WinTournamentFinish>();
    Class<WinEndgameTournamentFinish>("Game.GameEvents.WinEndgameTournamentFinish").bases<WinTournamentFinish>();
}

void TournamentResultModel::Describe() {
    Class<TournamentResultModel> c("Game.GameEvents.TournamentResultModel");
    c.bases<WinModelBase>();
    c.constructor<>();
    // Stored results carry these short keys. If one is changed, that field of a result stored
    // earlier is no longer found.
    c.field("Window", &TournamentResultModel::Window).json("w");
    c.field("Rank", &TournamentResultModel::Rank).json("r");
    c.field("Score", &TournamentResultModel::Score).json("s");
    c.field("Prize", &TournamentResultModel::Prize).json("p");
    c.field("OnTheWay", &TournamentResultModel::OnTheWay).json("g");
}

}  // namespace Game::GameEvents
