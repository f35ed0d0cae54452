/*
 * Registers the tournament classes by calling their Describe() functions one after another, so
 * that a single call covers them all.
 */
#include "game/tournaments/send_score_helper.h"
#include "game/tournaments/tournament_buttons.h"
#include "game/tournaments/tournament_windows.h"

// The list is kept by hand: a class added to the tournaments needs its own line here.
void DescribeTournaments() {
    using namespace Game;
    using namespace Game::GameEvents;
    SendScoreHelper::Describe();
    // Registers the short JSON keys of the gift progress, such as "ci" and "cv", so renaming them
    // affects stored progress.
    GiftTrack::Describe();
    TournamentSettings::Describe();
    TournamentManager::Describe();
    TournamentEvent::Describe();
    GameEventMergeTournamentInfo::Describe();
    GameEventEndgameTournamentInfo::Describe();
    TournamentResultModel::Describe();
    MTLeaderboardItemUIChestReward::Describe();
    ETLeaderboardItemUIChestReward::Describe();
    TournamentView::Describe();
    WinTournamentJoinAbstract::Describe();
    WinTournamentScore::Describe();
    WinMergeTournamentScore::Describe();
    WinEndgameTournamentScore::Describe();
    WinMergeTournamentHelp::Describe();
    WinTournamentFinish::Describe();
    EndgameTournamentButton::Describe();
    EndgameTournamentSceneButton::Describe();
    TournamentPanel::Describe();
    EndgameTournamentPanel::Describe();
    MergeTournamentPanel::Describe();
}
