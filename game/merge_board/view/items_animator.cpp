#include "game/merge_board/view/items_animator.h"

#include "engine/core/tuned.h"
#include "engine/effects/flights.h"
#include "game/merge_board/view/effects.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"

namespace Game::MergeGames {

using namespace DeduzUrazod;

namespace {

Tuned mergeTime{"item.merge", 0.1f, "seconds in which an item falls onto its twin"};

}  // namespace

// Something is on its way to a cell. When it ends, whatever way, the cell shows what the board says.
class ItemsAnimator::Busy {
  public:
    Busy(ItemsAnimator& animator, int cell) : animator_(animator), cell_(cell) { Mark(true); }
    Busy(const Busy&) = delete;
    ~Busy() {
        Mark(false);
        if (animator_.Stands()) animator_.Show(cell_);
    }

  private:
    void Mark(bool busy) {
        (*animator_.board_)[cell_].HasAnimation = busy;
        animator_.Count(busy ? 1 : -1);
    }
    ItemsAnimator& animator_;
    int cell_;
};

// A copy of an item in the air.
class ItemsAnimator::Copy {
  public:
    Copy(ItemsAnimator& animator, const BoardItemState& item, Vector2 at)
        : animator_(animator), item_(&animator.TakeCopy(item, at)) {
        animator_.Count(1);
    }
    Copy(const Copy&) = delete;
    ~Copy() {
        if (item_) item_->Hide();
        animator_.Count(-1);
    }
    Ref<Object> Body() const { return &item_->Host(); }

  private:
    ItemsAnimator& animator_;
    Ref<UiBoardItem> item_;
};

void ItemsAnimator::Count(int change) {
    const int before = std::exchange(moving_, moving_ + change);
    if (before + moving_ != 1) return;
    try {
        OnBusy.Raise(change > 0, settling_ > 0);
    } catch (...) {
        LogCurrentException("when items move");
    }
}

void ItemsAnimator::Setup(Board& board, const std::vector<Cell*>& cells, const SkeletonAnimContainer& figures) {
    board_ = &board;
    cells_ = cells;
    figures_ = &figures;
}

void ItemsAnimator::Show(int cell) {
    const BoardCell& shown = (*board_)[cell];
    if (!shown.HasAnimation) cells_[cell]->Item().Show(shown.Item);
}

void ItemsAnimator::Settle(int cell) {
    settling_++;
    cells_[cell]->Movements.CancelAll();
    settling_--;
}

void ItemsAnimator::SettleAll() {
    for (int cell = 0; cell < std::ssize(cells_); cell++) Settle(cell);
    settling_++;
    collected_.CancelAll();
    settling_--;
}

UiBoardItem& ItemsAnimator::TakeCopy(const BoardItemState& item, Vector2 at) {
    auto free = std::ranges::find_if(copies_, [](const auto& copy) { return !copy->Host().IsActive(); });
    if (free == copies_.end()) {
        UiBoardItem& made = Object::Copy(*itemPrefab_, itemsContainer_.Get());
        made.Setup(board_->Settings(), *figures_);
        made.SetIconView(true);
        free = copies_.insert(free, &made);
    }
    UiBoardItem& copy = **free;
    copy.Host().SetScale(1);
    copy.Host().SetWorldPosition(at);
    copy.Host().MoveToEnd();
    copy.Show(item);
    return copy;
}

// --- Movements

Task<bool> ItemsAnimator::Move(int cell, Vector2 from, float scale) {
    Settle(cell);
    cells_[cell]->Item().Hide();
    const bool forced = co_await Bring(cell, (*board_)[cell].Item, from, scale, board_->Settings().BoardItemMoveTime);
    if (!forced) Land(cell, 0.5f);
    co_return forced;
}

Task<bool> ItemsAnimator::Merge(int cell, BoardItemState item, Vector2 from, float scale) {
    Settle(cell);
    PlayEffect(cells_[cell]->MergeItemAnim(), cell);
    const bool forced = co_await Bring(cell, std::move(item), from, scale, mergeTime);
    if (!forced) Grow(cell);
    co_return forced;
}

// In a straight line.
Task<bool> ItemsAnimator::Bring(int cell, BoardItemState item, Vector2 from, float scale, float seconds) {
    const Busy busy(*this, cell);
    const Copy copy(*this, item, from);
    co_return co_await cells_[cell]->Movements.Play(Gliding(copy.Body(), from, cells_[cell]->Center(), seconds, scale));
}

Task<bool> ItemsAnimator::DropFromBox(int cell, int from) {
    return ThrowFrom(cell, cells_[from]->Center(), (*board_)[cell].Item);
}

Task<bool> ItemsAnimator::ThrowFrom(int cell, Vector2 from, BoardItemState item) {
    Settle(cell);
    cells_[cell]->Item().Hide();
    const bool forced = co_await Throw(cell, from, std::move(item));
    if (!forced) {
        PlayEffect(cells_[cell]->DropItemAnim(), cell);
        Land(cell, 1);
    }
    co_return forced;
}

Task<bool> ItemsAnimator::Throw(int cell, Vector2 from, BoardItemState item) {
    const Busy busy(*this, cell);
    const Copy copy(*this, item, from);
    const float longest = board_->Settings().BoardItemDropTime;
    co_return co_await cells_[cell]->Movements.Play(Thrown(copy.Body(), from, cells_[cell]->Center(), longest));
}

Task<bool> ItemsAnimator::RemoveItem(int cell, BoardItemState item) {
    Settle(cell);
    cells_[cell]->Item().Hide();
    const Busy busy(*this, cell);
    const Copy copy(*this, item, cells_[cell]->Center());
    Tween shrinking{.seconds = board_->Settings().BoardItemDropTime / 2, .ease = Ease::InOutSine};
    shrinking.target = copy.Body();
    shrinking.step = [body = copy.Body()](float t) { body->SetScale(1 - t); };
    co_return co_await cells_[cell]->Movements.Play(shrinking);
}

Task<bool> ItemsAnimator::DropFast(int cell) {
    Settle(cell);
    const Busy busy(*this, cell);
    const Copy copy(*this, (*board_)[cell].Item, cells_[cell]->Center());
    Tween growing{.seconds = board_->Settings().BoardItemDropTime / 2, .ease = Ease::OutBack, .target = copy.Body()};
    growing.step = [body = copy.Body()](float t) { body->SetScale(t); };
    co_return co_await cells_[cell]->Movements.Play(growing);
}

Task<> ItemsAnimator::FlyInto(Ref<Object> goal, BoardItemState item, Vector2 from, float scale) {
    const Vector2 to = goal->ToWorld(goal->Rectangle().Center());
    {
        const Copy copy(*this, item, from);
        co_await collected_.Play(Swallowed(copy.Body(), from, to, scale));
    }
    if (goal) Gulp(std::move(goal));
}

// The picture may still be on its way to its own place while the item waits.
Task<> ItemsAnimator::MoveItemToTask(Ref<Object> picture, BoardItemState item, Vector2 from, float delay) {
    constexpr float rise = 0.2f, near = 1.7f;
    {
        const Copy copy(*this, item, from);
        const Ref<Object> body = copy.Body();
        co_await collected_.Play(
            {.seconds = rise, .delay = delay, .ease = Ease::InBack, .target = body, .step = [body](float t) {
            body->SetScale(Lerp(1, near, t));
        }});
        if (!picture) co_return;
        const Vector2 to = picture->ToWorld(picture->Rectangle().Center());
        const float size = picture->Size().x / body->Size().x;
        Tween flight{
            .seconds = std::clamp((to - from).Length() / 1400, 0.1f, 0.5f), .ease = Ease::InOutSine, .target = body};
        flight.step = [body, from, to, size](float t) {
            body->SetWorldPosition(Lerp(from, to, t));
            body->SetScale(Lerp(near, size, Eased(Ease::InQuad, t)));
        };
        co_await collected_.Play(flight);
    }
    if (picture) Give(std::move(picture));
}

// Something has fallen onto it.
void ItemsAnimator::Give(Ref<Object> picture) {
    Tween giving{.seconds = 0.25f, .target = picture, .settles = true};
    giving.step = [picture](float t) { picture->SetScale(1 - 0.3f * std::sin(Pi * t)); };
    collected_.Register(giving);
}

void ItemsAnimator::Gulp(Ref<Object> goal) { collected_.Register(Gulping(std::move(goal))); }

Task<bool> ItemsAnimator::RemoveBlocker(int cell, int place) {
    constexpr float untilItBursts = 0.3f;
    Settle(cell);
    bool forced = false;
    {
        const Busy busy(*this, cell);
        if (place > 0) forced = co_await cells_[cell]->Movements.Play({.seconds = 0.25f * static_cast<float>(place)});
        if (!forced) forced = co_await PlayFigure("blocker1_open_anim", cell, untilItBursts);
    }
    if (!forced) Grow(cell);
    co_return forced;
}

Task<bool> ItemsAnimator::OpenChest(int cell) {
    Settle(cell);
    const Busy busy(*this, cell);
    co_return co_await PlayFigure(PictureOf(cell) + "_open", cell, 0);
}

std::string ItemsAnimator::PictureOf(int cell) const {
    const BoardItemState& item = (*board_)[cell].Item;
    return board_->Settings().ChainsInfo.Find(item.Type)->GetItemLocaleKey(item.Level);
}

Task<bool> ItemsAnimator::BurstBubble(int cell) {
    constexpr float untilItBursts = 0.1f;
    Settle(cell);
    bool forced = false;
    {
        const Busy busy(*this, cell);
        forced = co_await PlayFigure("bubble_explosion", cell, untilItBursts);
    }
    if (!forced) Grow(cell);
    co_return forced;
}

// In the item's place, so long or to its end. Without such a figure it is over at once.
Task<bool> ItemsAnimator::PlayFigure(std::string name, int cell, float seconds) {
    if (!figures_->Find(name)) co_return false;
    const Ref<Skeleton> figure = &effects_->Play(*figures_->Find(name), cells_[cell]->Center());
    cells_[cell]->Item().Hide();
    Tween passing{.seconds = seconds > 0 ? seconds : figure->Length("start")};
    const bool forced = co_await cells_[cell]->Movements.Play(passing);
    if (forced) figure->Host().SetActive(false);
    co_return forced;
}

// --- Small ones

void ItemsAnimator::Grow(int cell) { cells_[cell]->Movements.Register(Growing(&cells_[cell]->Item().Host())); }

void ItemsAnimator::Land(int cell, float strength) {
    if (!cells_[cell]->Item().Play("land")) Bounce(cell, strength);
}

void ItemsAnimator::Bounce(int cell, float strength) {
    cells_[cell]->Movements.Register(Landing(&cells_[cell]->Item().Host(), strength));
}

void ItemsAnimator::Duck(int cell) {
    if (!cells_[cell]->Item().Play("duck")) Bounce(cell, 1);
}

void ItemsAnimator::Select(Object& frame, int cell, bool frameOnly) {
    frame.SetWorldPosition(cells_[cell]->Center());
    PulseFrame(&frame);
    if (frameOnly) return;
    Settle(cell);
    if (!cells_[cell]->Item().Play("select")) Wobble(cell);
}

void ItemsAnimator::PulseFrame(Ref<Object> frame) {
    frameAnimations_.CancelAll();
    const Ref<Image> picture = frame->Get<Image>();
    Tween pulse{.seconds = 0.5f, .target = frame, .settles = true};
    pulse.step = [frame, picture](float t) {
        frame->SetScale(1 + 0.5f * std::sin(2.5f * Pi * std::pow(t, 1.5f) - Pi / 2) / (20 * t + 1));
        picture->SetAlpha(Lerp(0.2f, 1, Eased(Ease::OutSine, std::min(t * 3, 1.0f))));
    };
    frameAnimations_.Register(pulse);
}

void ItemsAnimator::Wobble(int cell) { cells_[cell]->Movements.Register(Wobbling(&cells_[cell]->Item().Host())); }

void ItemsAnimator::Press(int cell, bool isDown) { ScaleTo(cell, isDown ? 0.92f : 1, 0.06f); }

void ItemsAnimator::Highlight(int cell, bool isTwin) {
    if (cell == highlighted_) return;
    const float seconds = board_->Settings().BoardItemMoveTime;
    if (isTwin_) ScaleTo(highlighted_, 1, seconds);
    highlighted_ = cell;
    isTwin_ = isTwin;
    if (isTwin) ScaleTo(cell, 1.2f, seconds);
    cell >= 0 ? Light(cell, isTwin ? 1 : 0.3f) : FadeLight().LetRun();
}

void ItemsAnimator::Light(int cell, float brightness) {
    lightAnimations_.CancelAll();
    twinLight_->Host().SetActive(true);
    twinLight_->Host().SetWorldPosition(cells_[cell]->Center());
    Tween shining{.seconds = 0.15f, .ease = Ease::OutSine, .target = twinLight_};
    shining.step = [light = twinLight_, brightness](float t) { light->SetAlpha(t * brightness); };
    lightAnimations_.Register(shining);
}

Task<> ItemsAnimator::FadeLight() {
    lightAnimations_.CancelAll();
    Tween fading{.seconds = 0.1f, .target = twinLight_};
    fading.step = [light = twinLight_, before = twinLight_->Alpha()](float t) { light->SetAlpha(before * (1 - t)); };
    if (!co_await lightAnimations_.Play(fading)) twinLight_->Host().SetActive(false);
}

void ItemsAnimator::ScaleTo(int cell, float scale, float seconds) {
    const Ref<Object> item = &cells_[cell]->Item().Host();
    const float before = item->Scale().x;
    Settle(cell);
    Tween scaling{.seconds = seconds, .ease = Ease::InOutSine, .target = item, .settles = true};
    scaling.step = [item, before, scale](float t) { item->SetScale(Lerp(before, scale, t)); };
    cells_[cell]->Movements.Register(scaling);
}

void ItemsAnimator::BreakWeb(int cell) {
    if (const Skeleton* web = figures_->Find("web_open_anim")) PlayEffect(*web, cell);
}

void ItemsAnimator::PlayEffect(const Skeleton& effect, int cell) { effects_->Play(effect, cells_[cell]->Center()); }

void ItemsAnimator::Describe() {
    Class<ItemsAnimator> c("Game.MergeGames.MergeGame.ItemsAnimator");
    c.bases<Component>();
    c.parts("itemPrefab", &ItemsAnimator::itemPrefab_, "itemsContainer", &ItemsAnimator::itemsContainer_, "effects",
            &ItemsAnimator::effects_, "twinLight", &ItemsAnimator::twinLight_);
}

}  // namespace Game::MergeGames
