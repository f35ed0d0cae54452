/*
 * Plays the merge board's own effects: the flight of an item to an order, and the openings of
 * covered cells, chests and bubbles. RemoveBlocker(), OpenChest() and BurstBubble() share a
 * pattern: they settle the cell, hold a Busy for it until the coroutine ends, and return whether
 * the awaited animation was forced to end. The flight runs on collected_ instead of the movements
 * of a cell. Setup() has to run first, since the skeletons are looked up in figures_.
 */
#include "game/merge_board/view/items_animator.h"

#include "game/merge_board/view/board_sounds.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {

// The header declares this instantiation extern, so the template's code for this board is emitted
// here.
template class CellMovements<Board, Cell>;

void ItemsAnimator::Setup(Board& board, const std::vector<Ref<Cell>>& cells, const SkeletonAnimContainer& figures) {
    figures_ = &figures;
    const float moveTime = board.Settings().BoardItemMoveTime, dropTime = board.Settings().BoardItemDropTime;
    Begin(board, cells, moveTime, dropTime, dropTime / 2);
}

void ItemsAnimator::SetupCopy(UiBoardItem& copy) {
    copy.Setup(board_->Settings(), *figures_);
    copy.SetIconView(true);
}

// The position of `picture` is only read after the delay, since it may still be sliding into place until then.
Task<> ItemsAnimator::MoveItemToTask(Ref<Object> picture, BoardItemState item, Vector2 from, float delay) {
    constexpr float rise = 0.2f, near = 2;
    {
        const Copy copy(*this, item, from);
        const Ref<Object> body = copy.Body();
        co_await collected_.Play(
            {.seconds = rise, .delay = delay, .ease = Ease::InBack, .target = body, .step = [body](float t) {
            body->SetScale(Lerp(1, near, t));
        }});
        // Tested after the wait, since the picture can vanish while the item is still rising.
        if (!picture) co_return;
        const Vector2 to = picture->ToWorld(picture->Rectangle().Center());
        // The scale at which the copy is as wide as the picture: a picture of 60 and a body of 120
        // give 0.5.
        const float size = picture->Size().x / body->Size().x;
        // The speed is 1400 units per second within limits: 420 units take 0.3 seconds, and
        // distances from 700 units on take 0.5.
        Tween flight{.seconds = std::clamp((to - from).Length() / 1400, 0.1f, 0.5f), .target = body};
        // Shrinking lasts a quarter of rise and flight together, at the end of the flight. For a
        // flight of 0.3 seconds that is 0.5 / 4 = 0.125 seconds, about 0.42 of the flight, so the
        // copy keeps its double size until t is about 0.58.
        const float shrinking = std::min((flight.seconds + rise) / 4 / flight.seconds, 1.0f);  // part of the flight
        flight.step = [body, from, to, size, shrinking](float t) {
            body->SetWorldPosition(Lerp(from, to, t));
            body->SetScale(Lerp(near, size, std::max(1 - (1 - t) / shrinking, 0.0f)));
        };
        co_await collected_.Play(flight);
    }
    if (picture) ShrinkBriefly(std::move(picture));
}

// Reaction of the order's picture when an item lands on it.
void ItemsAnimator::ShrinkBriefly(Ref<Object> picture) {
    Tween shrinking{.seconds = 0.075f, .ease = Ease::OutSine, .target = picture, .back = true, .settles = true};
    shrinking.step = [picture](float t) { picture->SetScale(1 - 0.3f * t); };
    collected_.Register(shrinking);
}

Task<bool> ItemsAnimator::RemoveBlocker(int cell, int order) {
    Settle(cell);
    const Busy busy(*this, cell);
    if (order > 0) {
        // Each step in the order adds a quarter of a second: order 2 waits 0.5 seconds. If the
        // wait is cut short, the effect, the sound and the growth are all skipped.
        const bool forced = co_await cells_[cell]->Movements.Play({.seconds = 0.25f * static_cast<float>(order)});
        if (forced) co_return true;
    }
    if (const Skeleton* opening = figures_->Find("blocker1_open_anim")) PlayEffect(*opening, cell);
    PlaySound("remove_blocker1", 0.4f, PitchOfStep(order));
    co_return co_await Grow(cell, 0.5f);
}

void ItemsAnimator::FadeIn(int cell) {
    const Ref<UiBoardItem> item = &cells_[cell]->Item();
    // Invisible for the first half. A delay instead would show the item if the player picks up another one meanwhile,
    // since that resets the alpha of all cells.
    cells_[cell]->Movements.Register({.seconds = 1, .target = item, .step = [item](float t) {
        // Stays at 0 until t = 0.5 and then rises evenly: t = 0.75 gives 0.5.
        item->SetAlpha(std::max(2 * t - 1, 0.0f));
    }, .settles = true});
}

Task<bool> ItemsAnimator::OpenChest(int cell) {
    Settle(cell);
    const Busy busy(*this, cell);
    const std::string name = OpeningOf(cell);
    // Without an opening figure the chest stays visible, and the result is the same as for an
    // animation that ran to its end.
    if (!figures_->Find(name)) co_return false;
    // Inserted before the wait and erased after it, whether forced or not, because IsOpening()
    // reads this set.
    opening_.insert(cell);
    const Ref<Skeleton> figure = &effects_->Play(*figures_->Find(name), cells_[cell]->Center());
    cells_[cell]->Item().Hide();
    // This tween changes nothing and only lasts as long as the clip, so that cutting the cell's
    // movements short also ends the wait.
    const bool forced = co_await cells_[cell]->Movements.Play({.seconds = figure->Length("start")});
    if (forced) figure->Host().SetActive(false);
    opening_.erase(cell);
    co_return forced;
}

// Returns the name of the figure; empty if a script has just removed the chest.
std::string ItemsAnimator::OpeningOf(int cell) const {
    const BoardItemState& item = (*board_)[cell].Item;
    const auto& chain = board_->Settings().ChainsInfo.Find(item.Type);
    return chain ? chain->GetItemLocaleKey(item.Level) + "_open" : "";
}

Task<bool> ItemsAnimator::BurstBubble(int cell) {
    Settle(cell);
    const Busy busy(*this, cell);
    if (const Skeleton* burst = figures_->Find("bubble_explosion"))
        PlayEffect(*burst, cell);
    else
        LogError(this, "Bubble explosion animation is not found");
    // The item grows whether or not there was an explosion to show; a missing skeleton is only
    // logged.
    co_return co_await Grow(cell, dropTime_);
}

void ItemsAnimator::BreakWeb(int cell) {
    if (const Skeleton* web = figures_->Find("web_open_anim")) PlayEffect(*web, cell);
}

void ItemsAnimator::BurstRect(int level, Vector2 at) {
    if (const Skeleton* effect = figures_->Find(fmt::format("blocker{}_open_anim", level))) effects_->Play(*effect, at);
}

void ItemsAnimator::Describe() {
    Class<ItemsAnimator> c("Game.MergeGames.MergeGame.ItemsAnimator");
    c.bases<Component>();
    DescribeParts(c);
}

}  // namespace Game::MergeGames
