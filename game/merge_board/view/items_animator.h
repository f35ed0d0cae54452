// Every movement of items on the board. The board has changed already when a movement is asked for; it only shows how.
//
// A cell is busy (`HasAnimation`) while something is on its way to it, and then shows what the board says. Settle() ends
// a movement at once, in the same picture, so nothing that moves ever keeps the player waiting.
#pragma once
#include "game/merge_board/rules/board.h"
#include "game/merge_board/view/cell.h"

namespace Game::MergeGames {

class EffectLayer;
class SkeletonAnimContainer;

class ItemsAnimator final : public Component {
  public:
    // All three outlive it.
    void Setup(Board& board, const std::vector<Cell*>& cells, const SkeletonAnimContainer& figures);

    // Shows the cell's item, unless something is still on its way there.
    void Show(int cell);
    // Ends all movements to or in the cell at once.
    void Settle(int cell);
    void SettleAll();

    // --- Each ends when the item has landed, and tells whether it was cut short.

    // From a place of the screen, where it had that scale.
    Task<bool> Move(int cell, Vector2 from, float scale = 1);
    // `item` falls onto the one that was there, and what the two have become grows in their place.
    Task<bool> Merge(int cell, BoardItemState item, Vector2 from, float scale = 1);
    // Out of an emitter or a box, in an arc.
    Task<bool> DropFromBox(int cell, int from);
    // The same from any place of the screen; in the air it looks like `item`.
    Task<bool> ThrowFrom(int cell, Vector2 from, BoardItemState item);
    // `item` was there, and is gone.
    Task<bool> RemoveItem(int cell, BoardItemState item);
    // It grows in its place.
    Task<bool> DropFast(int cell);
    // It flies from the board, where it had that scale, into something else on the screen, which gulps.
    Task<> FlyInto(Ref<Object> goal, BoardItemState item, Vector2 from, float scale = 1);
    // It waits on the board for so many seconds, rises towards the player, and takes the place of its picture.
    Task<> MoveItemToTask(Ref<Object> picture, BoardItemState item, Vector2 from, float delay);
    void Gulp(Ref<Object> goal);
    // A closed cell opens; `place` counts those that open one after the other.
    Task<bool> RemoveBlocker(int cell, int place);
    Task<bool> OpenChest(int cell);
    Task<bool> BurstBubble(int cell);

    // --- Small ones, which leave the cell free

    void Press(int cell, bool isDown);  // it gives way under the finger
    void Duck(int cell);                // what gave something away
    // The frame comes to a cell, and its item wobbles unless only the frame shall move.
    void Select(Object& frame, int cell, bool frameOnly);
    // A cell that would take the dragged item lights up faintly; the twin with which it merges grows in a bright one.
    // -1: none does any more.
    void Highlight(int cell, bool isTwin = false);
    void BreakWeb(int cell);

    // A view for what is in the air, over everything else. Hiding it gives it back.
    UiBoardItem& TakeCopy(const BoardItemState& item, Vector2 at);
    // The first item began to move, or the last one has come to rest; the second value tells whether it was settled.
    Event<bool, bool> OnBusy;
    static void Describe();

  private:
    class Busy;
    class Copy;
    void Count(int change);
    void PlayEffect(const Skeleton& effect, int cell);
    Task<bool> Bring(int cell, BoardItemState item, Vector2 from, float scale, float seconds);
    Task<bool> Throw(int cell, Vector2 from, BoardItemState item);
    std::string PictureOf(int cell) const;
    Task<bool> PlayFigure(std::string name, int cell, float seconds);
    void Land(int cell, float strength);
    void Give(Ref<Object> picture);
    void Grow(int cell);
    void Bounce(int cell, float strength);
    void Wobble(int cell);
    void PulseFrame(Ref<Object> frame);
    void ScaleTo(int cell, float scale, float seconds);
    void Light(int cell, float brightness);
    Task<> FadeLight();

    Ref<UiBoardItem> itemPrefab_;
    Ref<Object> itemsContainer_;
    Ref<Group> twinLight_;
    Ref<EffectLayer> effects_;

    Board* board_ = nullptr;
    std::vector<Cell*> cells_;
    const SkeletonAnimContainer* figures_ = nullptr;
    std::vector<Ref<UiBoardItem>> copies_;
    int highlighted_ = -1;
    bool isTwin_ = false;
    int moving_ = 0;    // items in the air and cells that wait for one
    int settling_ = 0;  // above 0 while movements are ended at once
    Animations frameAnimations_{*this}, lightAnimations_{*this}, collected_{*this};
};

}  // namespace Game::MergeGames
