/*
 * Shows a running pass as a scrolling list of prizes, and sells the paid half in a second window.
 * On opening, Initialize compares the progress last seen with the current one. If prizes were
 * reached in between, ShowSteps replays them row by row; otherwise the list jumps to a suitable
 * position. Claims and purchases go through the pass, after which the rows are redrawn from
 * StateOf. A purchase cancels a replay that is still running, and Unlock then brings all rows up
 * to date.
 */
#include "game/events/passes/win_pass.h"

#include "engine/core/container.h"
#include "engine/database/data_access.h"
#include "game/events/passes/pass_event.h"
#include "game/hud/progress.h"
#include "game/shop/win_purchase_helper.h"
#include "platform/audio/audio.h"
#include "platform/base/cleanup.h"
#include "platform/base/format.h"
#include "platform/types/describe.h"
#include "platform/ui/layout.h"

namespace Game::GameEvents {

void WinPass::Initialize(const Ref<PassEvent>& pass) {
    if (!pass || pass->State() != EventState::Started) return Close();
    WinGameEventAbstract::Initialize(pass);
    pass_ = pass;
    btnActivate_->Host().SetActive(!pass->Paid());
    btnActivate_->OnClick.Add(*this, [this] { Open(Name() + "Purchase", {event_}); });
    pass->OnPurchase.Add(*this, &WinPass::OnPurchase);

    // Once all prizes are reached, CurItemIndex() is one past the end, so it is limited to the
    // last row.
    const int last = std::min<int>(pass->CurItemIndex(), static_cast<int>(pass->Items().size()) - 1);
    const int seen = pass->HandledItemIndex();
    std::vector<Step> steps;
    for (int i = seen; seen < last && i <= last; i++) {
        const int cost = pass->Items()[static_cast<size_t>(i)].Cost;
        // With costs of 10, 1 prize and 4 keys seen, and now 3 prizes and 2 keys, the steps are
        // row 1 from 4 to 10, row 2 from 0 to 10 and row 3 from 0 to 2.
        steps.push_back({i, i == seen ? pass->HandledKeys() : 0, i < pass->CurItemIndex() ? cost : pass->Keys()});
    }
    // Must come after the steps are built, since it overwrites the seen progress that they start
    // from.
    pass->ResetHandledKeys();
    // Before a replay, rows from the first unseen prize on are drawn as not reached; Reach
    // switches them over one at a time.
    AddRows(steps.empty() ? pass->CurItemIndex() : seen);
    if (!steps.empty()) return ShowSteps(std::move(steps)).RunDetached();
    ShowNextPrize();
    ScrollToPrizes();
}

// --- Rows

void WinPass::AddRows(int seen) {
    for (size_t i = 0; i < pass_->Items().size(); i++) {
        GoldenPassItem& row = Object::Copy(*itemPrefab_, itemsContent_.Get());
        rows_.emplace_back(&row);
        GoldenPassItem::State state = StateOf(i);
        state.isReached &= static_cast<int>(i) < seen;
        row.Show(pass_->Items()[i], static_cast<int>(i), state);
        row.OnClaimClick.Add(*this, [this, i](PassPrize prize) { OnClaim(i, prize); });
    }
    // The heights used by ShowLine and the scrolling code are valid only once the new rows have
    // been laid out.
    RebuildLayout(*itemsContent_);
    itemsScrollRect_->OnChanged.Add(*this, [this](Vector2) { ShowLine(); });
    ShowLine();
}

GoldenPassItem::State WinPass::StateOf(size_t index) const {
    const int i = static_cast<int>(index);
    return {{pass_->IsClaimed(i, PassPrize::Free), pass_->IsClaimed(i, PassPrize::Paid)},
            i < pass_->CurItemIndex(),
            pass_->Paid()};
}

// The line above the list takes the look of the row that is currently at the top.
void WinPass::ShowLine() {
    const float contentHeight = itemsContent_->Size().y, viewHeight = itemsScrollRect_->Viewport().Size().y;
    // The share of the list that is hidden above the view. With 10 rows, a height of 1000, a view
    // of 400 and position 0.4, it is 0.6 * 600 / 1000 = 0.36, so row 3 is at the top.
    const float above =
        (1 - itemsScrollRect_->Position().y) * std::max(contentHeight - viewHeight, 0.f) / contentHeight;
    // Scrolling past the start would make the share negative, and scrolling to the end could give
    // an index past the last row; both are limited.
    const auto top = static_cast<size_t>(std::max(above, 0.f) * static_cast<float>(rows_.size()));
    const bool isReached = rows_[std::min(top, rows_.size() - 1)]->IsReached();
    scLineComplete_->SetActive(isReached);
    scLineInComplete_->SetActive(!isReached);
}

// --- Progress since the last visit

void WinPass::ShowProgress(int index, int keys) {
    const int cost = pass_->Items()[static_cast<size_t>(index)].Cost;
    indexText_->SetText(fmt::format("{}", index + 1));
    UI::ShowProgress(*progressSlider_, *progressText_, keys, cost);
}

void WinPass::ShowNextPrize() {
    progressPanel_->SetActive(!pass_->IsAllReached());
    if (!pass_->IsAllReached()) ShowProgress(pass_->CurItemIndex(), pass_->Keys());
}

Task<> WinPass::ShowSteps(std::vector<Step> steps) {
    SetTakesPointer(false);
    // Runs however the coroutine ends, even if the window is gone by then, hence the check.
    const Cleanup shown([this] {
        if (StillExists()) SetTakesPointer(true);
    });
    for (const Step& step : steps) {
        ShowProgress(step.index, step.from);
        co_await ScrollIntoView(step.index);
        // A prize may cost 0 keys, which must not become a division by zero.
        const int cost = std::max(pass_->Items()[static_cast<size_t>(step.index)].Cost, 1);
        // A full bar takes one second, so going from 4 to 10 of 10 keys takes 0.6 seconds.
        const float fraction = static_cast<float>(step.to - step.from) / static_cast<float>(cost);
        const Tween filling{.seconds = fraction, .target = itemsContent_, .step = [this, step](float t) {
            ShowProgress(step.index, static_cast<int>(std::lerp(step.from, step.to, t)));
        }};
        // Leaving early loses nothing, because Unlock updates all rows after cancelling the
        // movements.
        if (co_await Movements().Play(filling)) break;
        // The last step may end at a prize that is still being worked towards, which mustn't be
        // shown as reached.
        if (step.index < pass_->CurItemIndex()) Reach(static_cast<size_t>(step.index));
    }
    ShowNextPrize();  // a purchase ends the animation early
}

// The buttons keep their colours, since this only takes a few seconds.
void WinPass::SetTakesPointer(bool takesPointer) {
    for (const Ref<Component>& part : std::initializer_list<Ref<Component>>{itemsScrollRect_, btnActivate_, btnInfo_}) {
        Group* group = part ? part->Host().Get<Group>() : nullptr;
        if (group) group->SetTakesPointer(takesPointer);
    }
}

void WinPass::Reach(size_t index) {
    GoldenPassItem& row = *rows_[index];
    // Comes before the effect, since Number() returns the label of whichever panel is now visible.
    row.Update(StateOf(index));
    ShowLine();
    effects_->Play(*reachedEffect_, row.Number().WorldPosition());
    audio::Play("common:pass_step");
}

// --- Scrolling. Position 1 is the top of the list, 0 its end.

float WinPass::RowHeight() const { return itemsContent_->Size().y / static_cast<float>(rows_.size()); }

// Returns the scroll position at which this row lies `above` units below the top of the view.
float WinPass::PositionOf(int index, float above) const {
    const float contentHeight = itemsContent_->Size().y, viewHeight = itemsScrollRect_->Viewport().Size().y;
    const float top = RowHeight() * static_cast<float>(index) - above;
    // With 10 rows of 100 and a view of 400, placing row 5 at 200 gives top = 300 and position 1 -
    // 300 / 600 = 0.5. A list that fits into the view stays at 1.
    return contentHeight > viewHeight ? 1 - std::clamp(top / (contentHeight - viewHeight), 0.f, 1.f) : 1;
}

Task<> WinPass::ScrollIntoView(int index) {
    const float viewHeight = itemsScrollRect_->Viewport().Size().y, from = itemsScrollRect_->Position().y;
    // Positions fall towards the end of the list, so the first limit puts the row at the bottom
    // edge and the second at the top. In between it is fully visible, and the list stays put.
    if (from <= PositionOf(index, viewHeight - RowHeight()) && from >= PositionOf(index, 0)) co_return;
    const float to = PositionOf(index, viewHeight / 2);
    co_await Movements().Play(itemsScrollRect_->TweenTo({0, to}, 0.5f, Ease::InOutSine));
}

void WinPass::ScrollToPrizes() {
    float position = DataAccess::GlobalValueGetAs(scrollPosition_, 1.f);
    // OnClosePressed leaves -1 as a sign to look for the first prize that isn't fully claimed, and
    // to centre its row. Other values are positions to restore.
    if (position < 0) {
        int first = 0;
        const auto isTaken = [this](int i) {
            return pass_->IsClaimed(i, PassPrize::Free) && pass_->IsClaimed(i, PassPrize::Paid);
        };
        while (first < pass_->CurItemIndex() && isTaken(first)) first++;
        position = PositionOf(first, (itemsScrollRect_->Viewport().Size().y - RowHeight()) / 2);
    }
    itemsScrollRect_->SetPosition({0, position});
}

// --- Player actions

void WinPass::OnClaim(size_t index, PassPrize prize) {
    // Remembers the place, so that a window opened again without OnClosePressed in between returns
    // to it.
    DataAccess::GlobalValueSet(scrollPosition_, itemsScrollRect_->Position().y);
    const auto claim = [=, this] { return pass_->ClaimItem(static_cast<int>(index), prize); };
    if (rows_[index]->Rewards(prize).Take(claim, "preload:collect_reward2")) rows_[index]->Update(StateOf(index));
}

Task<> WinPass::OnPurchase() {
    btnActivate_->Host().SetActive(false);
    // Waits for the purchase window to disappear, so that it doesn't cover the opening locks.
    while (Container::Get<IWindowsManager>()->GetWindow(Name() + "Purchase")) {
        co_await NextFrame();
    }
    Movements().CancelAll();  // completes the progress animation
    Unlock();
}

// Lets the locks that are in view spring open.
void WinPass::Unlock() {
    audio::Play("common:lock_opens");
    const Object& view = itemsScrollRect_->Viewport();
    for (size_t i = 0; i < rows_.size(); i++) {
        // The position is taken before Update hides the lock icon of a bought pass.
        const Vector2 lock = rows_[i]->Lock().WorldPosition();
        rows_[i]->Update(StateOf(i));
        // Rows outside the view are updated as well, but without an effect.
        if (view.Rectangle().Contains(view.ToLocal(lock))) effects_->Play(*opensEffect_, lock);
    }
}

void WinPass::OnClosePressed() {
    DataAccess::GlobalValueSet(scrollPosition_, -1.f);
    WinGameEventAbstract::OnClosePressed();
}

void WinPass::Describe() {
    Class<WinPass> c("Game.GameEvents.WinPass");
    c.bases<WinGameEventAbstract>();
    c.method("Initialize", &WinPass::Initialize);
    using W = WinPass;
    c.parts<&W::scrollPosition_, &W::progressPanel_, &W::scLineInComplete_, &W::scLineComplete_, &W::itemsContent_,
            &W::progressSlider_, &W::progressText_, &W::indexText_, &W::btnActivate_, &W::itemsScrollRect_,
            &W::itemPrefab_, &W::effects_, &W::reachedEffect_, &W::opensEffect_>();
}

// --- Purchase

void WinPassPurchase::Initialize(const Ref<PassEvent>& pass) {
    // A pass that is already bought isn't offered again.
    if (!pass || pass->State() != EventState::Started || pass->Paid()) return Close();
    WinGameEventAbstract::Initialize(pass);
    energyBonusText_->SetText(Format(GetString("ENERGY_BONUS"), pass->EnergyCapBonus()));
    purchase_->Initialize(pass->Sku());
    purchase_->OnPurchase.Add(*this, [this](bool isPaid) {
        // Failed purchases leave the window open, and a result that comes while it is closing is
        // ignored, so OnPurchase isn't raised twice.
        if (!isPaid || IsClosing()) return;
        Close();
        OnPurchase.Raise();
    });
}

void WinPassPurchase::Describe() {
    Class<WinPassPurchase> c("Game.GameEvents.WinPassPurchase");
    c.bases<WinGameEventAbstract>();
    c.method("Initialize", &WinPassPurchase::Initialize);
    c.field("OnPurchase", &WinPassPurchase::OnPurchase);
    c.parts<&WinPassPurchase::energyBonusText_, &WinPassPurchase::purchase_>();
}

}  // namespace Game::GameEvents
