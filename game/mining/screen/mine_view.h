// The mine as the player sees it: its board, the fog over it, the selected item with its bar and buttons, the dragged
// item, and the animations for each move. It makes no moves itself.
#pragma once
#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "game/merge_board/view/board_view_base.h"
#include "game/mining/rules/mine_session.h"
#include "game/mining/screen/board_scroll.h"
#include "game/mining/screen/lua_api.h"
#include "game/mining/screen/mine_item_bar.h"
#include "game/mining/view/board_builder.h"
#include "game/mining/view/mine_animator.h"
#include "game/mining/view/ui_cell_action_panel.h"
#include "game/mining/view/ui_prize_panel.h"

namespace Game::MergeMiner {

using MergeGames::PitchOfStep, MergeGames::PlayHaptic, MergeGames::PlayMergeSound, MergeGames::PlaySound,
    MergeGames::PlayVariedSound;

class MineView final : public MergeGames::BoardViewBase<Board, UiBoardCell, MineAnimator, MineItemBar> {
  public:
    // `script` and `touches` must outlive this object.
    void Setup(std::shared_ptr<MineSession> session, LuaApi& script, ICellTouchHandler& touches);

    const MineSession& Session() const { return *session_; }
    BoardScroll& Scroll() { return scroll_; }
    UiCellActionPanel& Actions() const { return *cellActionPanel_; }
    UiPrizePanel& Prizes() const { return *prizePanel_; }
    Ref<UiRectBlocker> FindFog(const std::string& key) const;  // null if it was removed

    // Shows the events of a move, each with its animation.
    void Show(const MineEvents& events);
    void ShowTimers(int64_t now);
    void ShowFog(bool atOnce = false);  // which items the fog requires, and which of them are on the board
    // Tutorial steps can hide the cards on the fog. The items remain reserved for it.
    void SetTasksShown(bool areShown);
    bool AreTasksShown() const { return areTasksShown_; }
    void ScrollToReadyFog();  // to the next fog that can be removed; not during a tutorial step or another scroll

    // Call before a move: the points and money that it brings then only count once they have flown to their counters.
    // Other moves don't freeze the counters of money, which may be waiting for something else.
    void HoldCounters(bool bringsMoney);

    void SetHints(bool areShown);
    void SetScrollable(bool isScrollable);  // by touch; always disabled while an item is dragged
    float HeightOf(int rows) const;         // scroll distance over the lowest rows, 0 to 1; 0 if it can't scroll so far

    Event<const std::string&> OnClearFog;       // the button of the fog with this key was pressed
    Event<const std::string&> OnInfoRequested;  // the player requests information about the item with this key
    static void Describe();

  private:
    using Positions = std::map<int, Vector2>;  // by cell
    void SetSurroundings();
    void BuildBoard(ICellTouchHandler& touches);
    void AddFog(const std::shared_ptr<const LocationBlocker>& fog, int number);
    void CloseGap(const LocationBlocker& fog, Object& cloud) const;
    void PauseHiddenFog();
    void FitCells();
    void ShowOne(const MineEvent& event, const Positions& positions, float untilSpawned);
    Task<> ShowMove(int cell);
    Task<> ShowMerge(int cell, BoardItemModel item);
    Task<> ShowGiving(int cell, BoardItemModel was);
    Task<> ShowRest(int cell);
    Task<> ShowEmitterGone(int cell, BoardItemModel was, int keys);
    Task<> ShowBarrier(int cell, BoardItemModel was);
    Task<> ShowFogLifted(Ref<UiRectBlocker> fog, int keys, std::vector<int> unlocked);
    void ShowUnlocked(const std::vector<int>& cells, bool atOnce);
    void ShowCollected(int cell, const BoardItemModel& was);
    void ShowChanged(int cell);
    void Refresh(int cell);
    void FlyKeys(int keys, Vector2 from);
    void ShowActions();
    void SelectUnlessOther(int cell, int selectedBefore);
    bool WouldMerge(int from, int to) const override { return session_->Moves().WouldMerge(from, to); }
    void OnSelected() override;
    void OnHeld() override;
    void Landed() override;
    void OnBusy(bool isBusy, bool forced);

    Ref<ScrollView> scrollView_;
    Ref<Object> boardObject_, ground_, cellsContainer_, fogShadows_, fogClouds_, fogCards_, hand_;
    Ref<Object> emitterCoin_, emitterCoinsTarget_;
    std::vector<Ref<Image>> placePictures_;  // named after their sprites, with an optional suffix after _
    Ref<UiBoardCell> boardCell_, boardCellWithMask_;
    Ref<UiRectBlocker> rectBlocker_;
    Ref<UiElementsFactory> itemFactory_;
    Ref<SkeletonAnimContainer> figures_;
    Ref<UiCellActionPanel> cellActionPanel_;
    Ref<UiPrizePanel> prizePanel_;

    std::shared_ptr<MineSession> session_;
    LuaApi* script_ = nullptr;
    std::unique_ptr<BoardBuilder> builder_;
    std::map<std::string, Ref<UiRectBlocker>> fogs_;  // by key
    std::deque<std::string> readyFogs_;               // keys of removable fog to scroll to
    bool hasNewReadyFog_ = false;                     // since the last movement on the board
    bool areTasksShown_ = true;
    BoardScroll scroll_{*this};
    int keyFlights_ = 0;  // number of flights of points, including those about to start
    bool holdsMoney_ = false, hintsAreOff_ = false, isScrollable_ = true;
};

}  // namespace Game::MergeMiner
