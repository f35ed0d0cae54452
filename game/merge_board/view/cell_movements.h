// Animations of items between the cells of a board, shared by the merge board and the mine. An animation starts after
// the board has changed, and only displays the change.
//
// A cell is busy (`HasAnimation`) while an item is on its way there. At the end of the animation, it shows the board's
// item. Settle() jumps to that end.
//
// `Board` provides cells by index, each with its `Item`. `Cell` is the view of a cell, and its Item() the view of an
// item.
#pragma once
#include <algorithm>
#include <cmath>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/effects/flights.h"
#include "game/merge_board/view/effects.h"
#include "platform/base/log.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"

namespace Game::MergeGames {

template <class Board, class Cell>
class CellMovements : public Component {
  public:
    using Item = std::remove_cvref_t<decltype(std::declval<Board&>()[0].Item)>;
    using View = std::remove_cvref_t<decltype(std::declval<Cell&>().Item())>;

    static constexpr float MergeTime = 0.1f;  // seconds in which an item falls onto its twin

    // Shows the cell's item, unless an item is still on its way there.
    void Show(int cell);
    // Ends all animations in the cell or on their way to it immediately.
    void Settle(int cell);
    void SettleAll();

    // --- Each of these completes when the item has landed, and returns whether the animation was cut short.

    // Moves the cell's item there from a position on the screen, after `delay` seconds.
    Task<bool> Move(int cell, Vector2 from, float delay = 0);
    // `item` falls onto the cell's previous item, and the result of the merge grows in their place.
    Task<bool> Merge(int cell, Item item, Vector2 from);
    // Throws the cell's item out of an emitter or a box, in an arc.
    Task<bool> DropFromBox(int cell, int from) { return ThrowFrom(cell, cells_[from]->Center()); }
    // Throws the cell's item from any position on the screen, after `delay` seconds.
    Task<bool> ThrowFrom(int cell, Vector2 from, float delay = 0);
    // Moves the cell's item there from a position on the screen where it waited, and lets it grow on the way. It looks
    // like `item` until it lands.
    Task<bool> Fly(int cell, Vector2 from, Item item);
    // Shrinks `item`, the cell's previous item, to nothing.
    Task<bool> RemoveItem(int cell, Item item);
    // Grows the cell's item in place.
    Task<bool> DropFast(int cell);
    // Shows the cell's item only after `seconds`.
    Task<bool> AppearAfter(int cell, float seconds);
    // Moves an item from the board into another object on the screen, which then swells briefly.
    Task<> FlyInto(Ref<Object> goal, Item item, Vector2 from);

    // --- Short animations, which leave the cell free

    // A busy cell can't be pressed. If it has become busy since it was pressed, its item returns to full size at once.
    void Press(int cell, bool isDown) {
        if (!(*board_)[cell].HasAnimation) return ScaleTo(cell, isDown ? 0.92f : 1, 0.06f);
        if (!isDown) cells_[cell]->Item().Host().SetScale(1);
    }
    void Wobble(int cell);
    void Select(Object& frame, int cell);  // moves the selection frame to the cell
    // Highlights the item with which the dragged one would merge. -1 ends the highlight.
    void Highlight(int cell);

    // Returns a view for an item in the air, above everything else. Hiding the view returns it to the pool.
    View& ShowCopy(const Item& item, Vector2 at);
    // Raised with true when the first item starts to move, and with false when the last one has come to rest. The
    // second value is true if Settle() ended the animation.
    Event<bool, bool> OnBusy;
    // Adds to the number of movements for OnBusy: 1 when something else on the screen starts to move, -1 when it rests.
    void Count(int change);

  protected:
    class Busy;
    class Copy;
    // `dropTime`: seconds of the longest flight; `growTime`: in which items appear and disappear in place.
    void Begin(Board& board, const std::vector<Ref<Cell>>& cells, float moveTime, float dropTime, float growTime);
    virtual void SetupCopy(View& copy) = 0;
    void PlayEffect(const Skeleton& effect, int cell) { effects_->Play(effect, cells_[cell]->Center()); }
    Task<bool> Grow(int cell, float seconds);  // its item, in place. The cell must be busy
    template <class C>
    static void DescribeParts(C& type);

    Board* board_ = nullptr;
    std::vector<Ref<Cell>> cells_;
    Ref<EffectLayer> effects_;
    float dropTime_ = 0;
    Animations collected_{*this};  // of items that leave the board

  private:
    Task<bool> Glide(int cell, Item item, Vector2 from, float seconds, float delay = 0);
    void PulseFrame(Ref<Object> frame);
    void ScaleTo(int cell, float scale, float seconds);
    void Light(int cell);
    Task<> FadeLight();

    Ref<View> itemPrefab_;
    Ref<Object> itemsContainer_;
    Ref<Group> twinLight_;

    float moveTime_ = 0, growTime_ = 0;
    std::vector<Ref<View>> copies_;
    int highlighted_ = -1;
    int moving_ = 0;    // items in the air, and busy cells
    int settling_ = 0;  // above 0 while animations are being cut short
    Animations frameAnimations_{*this}, lightAnimations_{*this};
};

// Marks a cell as busy for the duration of a scope. Afterwards, however it ends, the cell shows the board's item.
template <class Board, class Cell>
class CellMovements<Board, Cell>::Busy {
  public:
    Busy(CellMovements& all, int cell) : all_(all), cell_(cell) { Mark(true); }
    Busy(const Busy&) = delete;
    ~Busy() {
        Mark(false);
        if (!all_.StillExists()) return;
        try {
            all_.Show(cell_);
        } catch (const GoneError& error) {  // a script has destroyed the item's view
            LogError(error.what());
        }
    }

  private:
    void Mark(bool busy) {
        (*all_.board_)[cell_].HasAnimation = busy;
        all_.Count(busy ? 1 : -1);
    }
    CellMovements& all_;
    int cell_;
};

// The view of an item in the air, for the duration of a scope.
template <class Board, class Cell>
class CellMovements<Board, Cell>::Copy {
  public:
    Copy(CellMovements& all, const Item& item, Vector2 at) : all_(all), item_(&all.ShowCopy(item, at)) {
        all_.Count(1);
    }
    Copy(const Copy&) = delete;
    ~Copy() {
        if (item_) item_->Hide();
        all_.Count(-1);
    }
    Ref<Object> Body() const { return &item_->Host(); }

  private:
    CellMovements& all_;
    Ref<View> item_;
};

template <class Board, class Cell>
void CellMovements<Board, Cell>::Count(int change) {
    const int before = std::exchange(moving_, moving_ + change);
    if (before + moving_ == 1) OnBusy.Raise(change > 0, settling_ > 0);
}

template <class Board, class Cell>
void CellMovements<Board, Cell>::Begin(Board& board, const std::vector<Ref<Cell>>& cells, float moveTime,
                                       float dropTime, float growTime) {
    board_ = &board;
    cells_ = cells;
    moveTime_ = moveTime;
    dropTime_ = dropTime;
    growTime_ = growTime;
}

template <class Board, class Cell>
void CellMovements<Board, Cell>::Show(int cell) {
    const auto& shown = (*board_)[cell];
    if (!shown.HasAnimation) cells_[cell]->Item().Show(shown.Item);
}

template <class Board, class Cell>
void CellMovements<Board, Cell>::Settle(int cell) {
    settling_++;
    cells_[cell]->Movements.CancelAll();
    settling_--;
}

template <class Board, class Cell>
void CellMovements<Board, Cell>::SettleAll() {
    for (int cell = 0; cell < std::ssize(cells_); cell++) Settle(cell);
    settling_++;
    collected_.CancelAll();
    settling_--;
}

template <class Board, class Cell>
auto CellMovements<Board, Cell>::ShowCopy(const Item& item, Vector2 at) -> View& {
    auto free = std::ranges::find_if(copies_, [](const auto& copy) { return !copy->Host().IsActive(); });
    if (free == copies_.end()) {
        View& made = Object::Copy(*itemPrefab_, itemsContainer_.Get());
        SetupCopy(made);
        free = copies_.insert(free, &made);
    }
    View& copy = **free;
    if (copy.Host().Parent() != itemsContainer_.Get()) copy.Host().SetParent(itemsContainer_.Get());
    copy.Host().SetScale(1);
    copy.Host().SetWorldPosition(at);
    copy.Host().MoveToEnd();
    copy.Show(item);
    return copy;
}

// --- Animations

template <class Board, class Cell>
Task<bool> CellMovements<Board, Cell>::Move(int cell, Vector2 from, float delay) {
    Settle(cell);
    cells_[cell]->Item().Hide();
    co_return co_await Glide(cell, (*board_)[cell].Item, from, moveTime_, delay);
}

template <class Board, class Cell>
Task<bool> CellMovements<Board, Cell>::Merge(int cell, Item item, Vector2 from) {
    Settle(cell);
    PlayEffect(cells_[cell]->MergeItemAnim(), cell);
    const bool forced = co_await Glide(cell, std::move(item), from, MergeTime);
    if (!forced) cells_[cell]->Movements.Register(Growing(&cells_[cell]->Item().Host()));
    co_return forced;
}

// Moves in a straight line.
template <class Board, class Cell>
Task<bool> CellMovements<Board, Cell>::Glide(int cell, Item item, Vector2 from, float seconds, float delay) {
    const Busy busy(*this, cell);
    const Copy copy(*this, item, from);
    Tween flight = Gliding(copy.Body(), from, cells_[cell]->Center(), seconds);
    flight.delay = delay;
    if (delay > 0) copy.Body()->SetScale(0);
    co_return co_await cells_[cell]->Movements.Play(flight);
}

template <class Board, class Cell>
Task<bool> CellMovements<Board, Cell>::ThrowFrom(int cell, Vector2 from, float delay) {
    Settle(cell);
    cells_[cell]->Item().Hide();
    const Busy busy(*this, cell);
    const Copy copy(*this, (*board_)[cell].Item, from);
    Tween flight = Thrown(copy.Body(), from, cells_[cell]->Center(), dropTime_);
    flight.delay = delay;
    if (delay > 0) copy.Body()->SetScale(0);
    if (co_await cells_[cell]->Movements.Play(flight)) co_return true;
    PlayEffect(cells_[cell]->DropItemAnim(), cell);
    co_return co_await cells_[cell]->Movements.Play(Landing(copy.Body(), from, cells_[cell]->Center()));
}

template <class Board, class Cell>
Task<bool> CellMovements<Board, Cell>::Fly(int cell, Vector2 from, Item item) {
    Settle(cell);
    cells_[cell]->Item().Hide();
    const Busy busy(*this, cell);
    const Copy copy(*this, item, from);
    Tween flight{.seconds = dropTime_, .target = copy.Body()};
    flight.step = [body = copy.Body(), from, to = cells_[cell]->Center()](float t) {
        body->SetWorldPosition({Lerp(from.x, to.x, t), Lerp(from.y, to.y, Eased(Ease::OutQuad, t))});
        body->SetScale(Lerp(0.25f, 1, t));
    };
    const bool forced = co_await cells_[cell]->Movements.Play(flight);
    if (!forced) PlayEffect(cells_[cell]->DropItemAnim(), cell);
    co_return forced;
}

template <class Board, class Cell>
Task<bool> CellMovements<Board, Cell>::RemoveItem(int cell, Item item) {
    Settle(cell);
    cells_[cell]->Item().Hide();
    const Busy busy(*this, cell);
    const Copy copy(*this, item, cells_[cell]->Center());
    Tween shrinking{.seconds = growTime_, .ease = Ease::InOutSine};
    shrinking.target = copy.Body();
    shrinking.step = [body = copy.Body()](float t) { body->SetScale(1 - t); };
    co_return co_await cells_[cell]->Movements.Play(shrinking);
}

template <class Board, class Cell>
Task<bool> CellMovements<Board, Cell>::DropFast(int cell) {
    Settle(cell);
    const Busy busy(*this, cell);
    co_return co_await Grow(cell, growTime_);
}

template <class Board, class Cell>
Task<bool> CellMovements<Board, Cell>::Grow(int cell, float seconds) {
    const Ref<View> item = &cells_[cell]->Item();
    item->Show((*board_)[cell].Item);
    Tween growing{.seconds = seconds, .ease = Ease::InOutSine, .target = item, .settles = true};
    growing.step = [item](float t) { item->Host().SetScale(t); };
    co_return co_await cells_[cell]->Movements.Play(growing);
}

template <class Board, class Cell>
Task<bool> CellMovements<Board, Cell>::AppearAfter(int cell, float seconds) {
    Settle(cell);
    cells_[cell]->Item().Hide();
    const Busy busy(*this, cell);
    co_return co_await cells_[cell]->Movements.Play({.seconds = seconds});
}

template <class Board, class Cell>
Task<> CellMovements<Board, Cell>::FlyInto(Ref<Object> goal, Item item, Vector2 from) {
    const Vector2 to = goal->ToWorld(goal->Rectangle().Center());
    {
        const Copy copy(*this, item, from);
        co_await collected_.Play(Swallowed(copy.Body(), from, to));
    }
    if (goal) collected_.Register(Gulping(goal));
}

template <class Board, class Cell>
void CellMovements<Board, Cell>::Wobble(int cell) {
    Settle(cell);
    cells_[cell]->Movements.Register(Wobbling(&cells_[cell]->Item().Host()));
}

template <class Board, class Cell>
void CellMovements<Board, Cell>::Select(Object& frame, int cell) {
    frame.SetWorldPosition(cells_[cell]->Center());
    PulseFrame(&frame);
}

template <class Board, class Cell>
void CellMovements<Board, Cell>::PulseFrame(Ref<Object> frame) {
    frameAnimations_.CancelAll();
    const Ref<Image> picture = frame->Get<Image>();
    Tween pulse{.seconds = 0.5f, .target = frame, .settles = true};
    pulse.step = [frame, picture](float t) {
        frame->SetScale(1 + 0.5f * std::sin(2.5f * Pi * std::pow(t, 1.5f) - Pi / 2) / (20 * t + 1));
        picture->SetAlpha(Lerp(0.2f, 1, Eased(Ease::OutSine, std::min(t * 3, 1.0f))));
    };
    frameAnimations_.Register(pulse);
}

template <class Board, class Cell>
void CellMovements<Board, Cell>::Highlight(int cell) {
    if (cell == highlighted_) return;
    if (highlighted_ >= 0) ScaleTo(highlighted_, 1, moveTime_);
    highlighted_ = cell;
    if (cell >= 0) ScaleTo(cell, 1.2f, moveTime_);
    if (cell >= 0)
        Light(cell);
    else
        FadeLight().RunDetached();
}

template <class Board, class Cell>
void CellMovements<Board, Cell>::Light(int cell) {
    lightAnimations_.CancelAll();
    twinLight_->Host().SetActive(true);
    twinLight_->Host().SetWorldPosition(cells_[cell]->Center());
    Tween shining{.seconds = 0.15f, .ease = Ease::OutSine, .target = twinLight_};
    shining.step = [light = twinLight_](float t) { light->SetAlpha(t); };
    lightAnimations_.Register(shining);
}

template <class Board, class Cell>
Task<> CellMovements<Board, Cell>::FadeLight() {
    lightAnimations_.CancelAll();
    Tween fading{.seconds = 0.1f, .target = twinLight_};
    fading.step = [light = twinLight_, before = twinLight_->Alpha()](float t) { light->SetAlpha(before * (1 - t)); };
    if (!co_await lightAnimations_.Play(fading)) twinLight_->Host().SetActive(false);
}

template <class Board, class Cell>
void CellMovements<Board, Cell>::ScaleTo(int cell, float scale, float seconds) {
    const Ref<Object> item = &cells_[cell]->Item().Host();
    const float before = item->Scale().x;
    Settle(cell);
    Tween scaling{.seconds = seconds, .ease = Ease::InOutSine, .target = item, .settles = true};
    scaling.step = [item, before, scale](float t) { item->SetScale(Lerp(before, scale, t)); };
    cells_[cell]->Movements.Register(scaling);
}

template <class Board, class Cell>
template <class C>
void CellMovements<Board, Cell>::DescribeParts(C& type) {
    type.parts("itemPrefab", &CellMovements::itemPrefab_, "itemsContainer", &CellMovements::itemsContainer_, "effects",
               &CellMovements::effects_, "twinLight", &CellMovements::twinLight_);
}

}  // namespace Game::MergeGames
