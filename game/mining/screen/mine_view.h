// The mine as the player sees it: its board, the fog over it, the chosen thing with its bar and buttons, the find under the
// finger, and what came of each move. It asks nothing of the rules and changes nothing.
#pragma once
#include "game/merge_board/view/cell_popups.h"
#include "game/merge_board/view/item_on_cursor.h"
#include "game/merge_board/view/pair_hint.h"
#include "game/merge_screen/board_sounds.h"
#include "game/mining/rules/mine_session.h"
#include "game/mining/screen/board_scroll.h"
#include "game/mining/screen/lua_api.h"
#include "game/mining/screen/mine_item_bar.h"
#include "game/mining/view/board_builder.h"
#include "game/mining/view/mine_animator.h"
#include "game/mining/view/ui_cell_action_panel.h"
#include "game/mining/view/ui_prize_panel.h"

namespace Game::MergeGames::MergeMiner {

class MineView final : public Component {
  public:
    // Script and fingers outlive it.
    void Setup(std::shared_ptr<MineSession> session, LuaApi& script, ICellFingers& fingers);

    const MineSession& Session() const { return *session_; }
    const std::vector<UiBoardCell*>& Cells() const { return cells_; }
    MineAnimator& Animator() const { return *animator_; }
    BoardScroll& Scroll() { return scroll_; }
    UiCellActionPanel& Actions() const { return *cellActionPanel_; }
    UiPrizePanel& Prizes() const { return *prizePanel_; }
    UiRectBlocker* FindFog(int id) const;  // null: it has gone

    // Shows the events of a move, each with its movement.
    void Show(const MineEvents& events);
    void ShowTimers(int64_t now);
    void ShowFog(bool atOnce = false);  // what it wishes for, and what of that is there
    void ScrollToReadyFog();            // one that can be opened and isn't in sight; not during a first step
    void SettleAll();                   // nothing moves any more, and the player holds nothing
    bool TryShowTextPopup(const Object& place, const std::string& textId);  // false: one is there

    // Money and keys that the next move brings wait until they have flown to their counters.
    void HoldGains();

    // --- The chosen cell
    int Selected() const { return selected_; }  // -1: none
    void Select(int cell, bool frameOnly);
    void Unselect();

    // --- The find under the finger
    const ItemOnCursor& Held() const { return held_; }
    void Lift(int cell, const PointerEvent& pointer);
    void Follow(const PointerEvent& pointer);
    int CellUnder(const PointerEvent& pointer) const;  // -1: none
    int LetGo();                                       // from which cell it was taken
    void ReturnHeldAtOnce();                           // without a flight
    void SetHints(bool areShown);
    void SetScrollable(bool isScrollable);  // by fingers; never while one holds a find
    float HeightOf(int rows) const;         // how far up the view scrolls over the lowest ones; 0: not so far

    Event<int> OnClearFog;               // the button of the fog with this id
    Event<const std::string&> OnAskFor;  // the player wants to know more about the thing of this key
    static void Describe();

  private:
    using Places = std::map<int, Vector2>;
    void Furnish();
    void LayBoard(ICellFingers& fingers);
    void AddFog(const std::shared_ptr<const LocationBlocker>& fog);
    void CloseGap(const LocationBlocker& fog, Object& cloud) const;
    void RestHiddenFog();
    void FitCells();
    void ShowOne(const MineEvent& event, const Places& places, int& spawned);
    bool ShowHeld(const MineEvent& event);
    Task<> ShowMove(int cell);
    Task<> ShowRoomMade(int cell, Vector2 from);
    Task<> ShowMerge(int cell, BoardItemModel item);
    Task<> ShowGiving(int cell);
    Task<> ShowSpawned(int cell, Vector2 from, float delay);
    Task<> ShowEmitterGone(int cell, BoardItemModel was, int keys);
    Task<> ShowBarrier(int cell, BoardItemModel was);
    Task<> ShowGiven(Ref<UiRectBlocker> fog, BoardItemModel item, Vector2 from, int number);
    void RevealUnder(const LocationBlocker& fog, float delay);
    Task<> ShowFogLifted(Ref<UiRectBlocker> fog, std::vector<BoardItemModel> given, std::vector<Vector2> from,
                         int keys);
    void ShowCollected(int cell, const BoardItemModel& was);
    void ShowChanged(int cell);
    void Refresh(int cell);
    void FlyKeys(int keys, Vector2 from);
    void ShowActions();
    void SelectUnlessOther(int cell, int selectedBefore);
    void WarnAt(int cell, const char* text);
    void Landed();
    void OnBusy(bool isBusy, bool forced);

    Ref<ScrollView> scrollView_;
    Ref<Object> board_, ground_, cellsContainer_, fogShadows_, fogClouds_, fogCards_, hand_, selection_;
    Ref<Object> emitterCoin_, emitterCoinsTarget_;
    std::vector<Ref<Image>> placePictures_;  // named like those of the place's group, and more after a _
    Ref<UiBoardCell> boardCell_, boardCellWithMask_;
    Ref<UiRectBlocker> rectBlocker_;
    Ref<UiElementsFactory> itemFactory_;
    Ref<SkeletonAnimContainer> figures_;
    Ref<MineAnimator> animator_;
    Ref<PairHintController> hintController_;
    Ref<CellPopups> cellPopups_;
    Ref<MineItemBar> itemInfoPanel_;
    Ref<UiCellActionPanel> cellActionPanel_;
    Ref<UiPrizePanel> prizePanel_;

    std::shared_ptr<MineSession> session_;
    LuaApi* script_ = nullptr;
    std::unique_ptr<BoardBuilder> builder_;
    std::vector<UiBoardCell*> cells_;
    std::map<int, Ref<UiRectBlocker>> fogs_;  // by their ids
    std::deque<int> readyFogs_;               // that wait to be scrolled to
    BoardScroll scroll_{*this};
    int selected_ = -1;
    std::optional<BoardItemModel> info_;  // what the bar shows
    ItemOnCursor held_{*this};
    ItemOnCursor::Dropped dropped_;  // what comes of it flies on from there
    SpawnSound spawnSound_;
    int keysInTheAir_ = 0;  // flights
    bool holdsGains_ = false, hintsAreOff_ = false, isScrollable_ = true;
};

}  // namespace Game::MergeGames::MergeMiner
