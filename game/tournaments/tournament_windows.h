// The windows of the tournaments: invitation, leaderboard, result and help. The game opens them with the event, or with
// the stored result; scripts can also do so with what they show.
#pragma once
#include <cstdint>
#include <memory>

#include "game/events/win_contest_result.h"
#include "game/tournaments/tournament_kinds.h"
#include "game/tournaments/tournament_result.h"
#include "game/tournaments/tournament_view.h"

namespace Game::GameEvents {

// Shows how many points are required, or that the player may join.
class WinTournamentJoinAbstract : public WinGameEventInfoAbstract {
  public:
    void Initialize(const Ref<TournamentEvent>& event);
    // Without `onOk`, the button closes the window.
    void Initialize(const Ref<TournamentEvent>& event, const Action<const Ref<WinTournamentJoinAbstract>&>& onOk,
                    int64_t needed, int64_t points, bool mayJoin);
    static void Describe();

  protected:
    void OnOkPressed() override;
    void OnInfoClick() override;

  private:
    Task<> Join();

    Ref<Text> text2_;
    // Of the numbers. A template can set another one; if it is all zero, they have the colour of the text.
    Color scoreColor_{0x0B / 255.0f, 0x7A / 255.0f, 0x6E / 255.0f};
    Ref<TournamentEvent> tournament_;
    Action<const Ref<WinTournamentJoinAbstract>&> onOk_;
    Task<> joining_;
};
class WinMergeTournamentJoin final : public WinTournamentJoinAbstract {};
class WinEndgameTournamentJoin final : public WinTournamentJoinAbstract {};

class WinTournamentScore : public WinGameEventAbstract {
  public:
    static void Describe();

  protected:
    Group* GetCustomBack() override { return customBack_.Get(); }

    Ref<TournamentView> tournamentView_;

  private:
    Ref<Group> customBack_;
};

// Also gives the gifts: those that were reached open one after the other, then the player's row moves to its new place.
class WinMergeTournamentScore final : public WinTournamentScore {
  public:
    void Initialize(const Ref<GameEventMergeTournamentInfo>& event, const TournamentView::Request& request,
                    const TournamentView::Prizes& prizes);
    static void Describe();

  protected:
    void OnInfoClick() override;

  private:
    void ShowGift();
    void ShowProgress(GiftTrack::Progress progress);
    Task<> GiveGifts();
    Task<> WaitUntilOnTop();
    Task<> Fill(float to, float delay);

    Ref<Object> waypointsPanel_;
    Ref<Button> waypointReward_;
    Ref<Slider> progressSlider_;
    Ref<Text> progressText_;
    Ref<GameEventMergeTournamentInfo> tournament_;
};
class WinMergeTournamentHelp final : public WindowAbstract {
  public:
    static void Describe();
};
class WinEndgameTournamentScore final : public WinTournamentScore {
  public:
    void Initialize(const Ref<TournamentEvent>& event, const TournamentView::Request& request,
                    const TournamentView::Prizes& prizes);
    static void Describe();

  protected:
    void OnInfoClick() override;

  private:
    Ref<TournamentEvent> tournament_;
};

class WinTournamentFinish : public WinContestResult {
  public:
    void Initialize(const std::shared_ptr<TournamentResultModel>& result);
    // Only shows the rewards, which may be null. The caller grants them in `onClosed`.
    void Initialize(const LeaderboardItem& player, const std::shared_ptr<Reward>& prize,
                    const std::shared_ptr<Reward>& onTheWay, const Action<>& onClosed);
    static void Describe();

  protected:
    bool TakePrize() override;

  private:
    void Show(int rank, int64_t score, const std::shared_ptr<Reward>& prize, const std::shared_ptr<Reward>& onTheWay);

    std::shared_ptr<TournamentResultModel> result_;
};
class WinMergeTournamentFinish final : public WinTournamentFinish {};
class WinEndgameTournamentFinish final : public WinTournamentFinish {};

}  // namespace Game::GameEvents
