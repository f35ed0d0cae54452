/*
 * Fills the inventory window with rows of cells, one cell per slot, and puts the offer of a
 * further slot into the row where that slot would appear. Initialize keeps the settings and
 * callbacks and then calls Show, which can be called again when the slots change. Rows are added
 * when needed and never removed, so cells_ stays in slot order and an index in it is also the
 * slot's index. Taps are only reported through the take and buy callbacks; the slots themselves
 * aren't changed here.
 */
#include "game/merge_screen/win_inventory.h"

#include "game/settings/tools.h"
#include "platform/base/frame.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/ui/image.h"

namespace Game::MergeGames {
namespace {

// Brings the item up to date for display, without storing it.
void AdvanceTimers(BoardItemState& item, int64_t now) {
    item.Emitter.ResetCycle(now);
    const auto rest = item.GetTimer(now);
    // With a second or more left, the item stays as it is. Below that, it is shown as if the timer
    // had already run out.
    if (!rest || rest->Seconds >= 1) return;
    if (item.Box.IsBeingUnlocked())
        item.Box.FinishUnlocking();
    else
        item.Emitter.StartNextCycle();
}

}  // namespace

void WinInventory::Initialize(const MergeGameSettings& settings, const SkeletonAnimContainer& figures,
                              const std::vector<std::shared_ptr<MergeGameItem>>& slots, int nextPrice,
                              std::set<std::string> neededKeys, Action<int> take, Action<> buy) {
    settings_ = &settings;
    figures_ = &figures;
    neededKeys_ = std::move(neededKeys);
    take_ = std::move(take);
    buy_ = std::move(buy);
    // Must come last: Show may add rows, and AddRow passes the settings and figures on to the new
    // cells.
    Show(slots, nextPrice);
}

void WinInventory::Show(const std::vector<std::shared_ptr<MergeGameItem>>& slots, int nextPrice) {
    // The prefab needs at least one cell, as its count is the divisor. With 4 cells in a row, 10
    // slots give offerRow 2, the row that slots 8 and 9 share with the offer. 8 slots also give 2,
    // a row without any slot, which the loop adds only if there is a price.
    const size_t inRow = rowPrefab_->Cells().size(), offerRow = slots.size() / inRow;
    while (cells_.size() < slots.size() || (nextPrice > 0 && rows_.size() <= offerRow)) AddRow();
    for (size_t i = 0; i < cells_.size(); i++) {
        cells_[i]->Show(*settings_, i < slots.size() ? slots[i].get() : nullptr, neededKeys_);
        // Cells without a slot make room for the offer in its row. In other rows, or if nothing is
        // for sale, they stay active.
        cells_[i]->Host().SetActive(i < slots.size() || nextPrice < 1 || i / inRow != offerRow);
    }
    // With 4 cells in a row, 7 slots leave the space of one cell (7 % 4 = 3), while 8 slots leave
    // a whole row.
    const bool hasOneCell = slots.size() % inRow == inRow - 1;
    for (size_t row = 0; row < rows_.size(); row++) rows_[row]->Offer(row == offerRow ? nextPrice : 0, hasOneCell);
    // Also true if there are no slots at all.
    const bool isEmpty = std::ranges::all_of(slots, [](const auto& slot) { return slot->Key.empty(); });
    hintText_->SetText(GetString(isEmpty ? "HINT_EMPTY" : "HINT"));
}

void WinInventory::ScrollToEnd() {
    // Comes first so that the position is set on content that already includes rows just added.
    RebuildLayout(*scrollView_->Content());
    scrollView_->SetPosition({0, 0});
}

// The item rises out of the window, which may cover its new cell on the board.
float WinInventory::FlyOut(int slot) {
    constexpr float fade = 0.1f;
    const Object& icon = cells_[static_cast<size_t>(slot)]->Item().Icon();
    const Ref<Object> copy = &Object::Copy(icon, icon.Parent());
    // Outside the window's own content, the copy can rise past its edge, while the cell is free to
    // show another item.
    copy->SetParent(Host().Parent(), Object::Keep::WorldPlacement);
    const Ref<Group> group = &copy->Add<Group>();
    const float scale = copy->Scale().x;
    const Vector2 from = copy->WorldPosition();
    const Vector2 to{from.x, Host().ToWorld({0, Host().Rectangle().YMax()}).y + 100};
    // 1300 units per second, but at least 0.4 s: a way of 650 takes 0.5 s, and one of 260 takes
    // 0.4 s instead of 0.2 s.
    const float flight = std::max((to - from).Length() / 1300, 0.4f);
    Tween rising{.seconds = flight + fade, .target = copy};
    // t covers flight and fade together. With a flight of 0.5 s, t = 0.5 means 0.3 s of 0.6 s,
    // which is 60% of the way.
    rising.step = [=, seconds = rising.seconds](float t) {
        const float progress = std::min(t * seconds / flight, 1.0f);
        copy->SetWorldPosition(Lerp(from, to, Eased(Ease::InOutSine, progress)));
        const float larger = Eased(Ease::InSine, std::min(progress / 0.4f, 1.0f));
        // Grows to 1.5 times the size in the first 40% of the way and shrinks back in the last
        // 40%. At 80%, the factor is 1 + 0.5 * 0.5 = 1.25.
        copy->SetScale(scale * (1 + 0.5f * std::min(larger, (1 - progress) / 0.4f)));
        group->SetAlpha(std::min((1 - t) * seconds / fade, 1.0f));
    };
    Movements().Register(rising, {*this, [copy](bool) {
        if (copy) Destroy(*copy);
    }});
    return flight;
}

void WinInventory::AddRow() {
    InventoryRow& row = Object::Copy(*rowPrefab_, scrollView_->Content().Get());
    rows_.emplace_back(&row);
    row.BuyButton().OnClick.Add(*this, [this, button = Ref<Button>(&row.BuyButton())] {
        button->IgnoreSecondTap();
        buy_();
    });
    for (const Ref<InventoryCell>& cell : row.Cells()) {
        cell->Item().Setup(*settings_, *figures_);
        cell->Item().SetIconView(true);
        // The size is read before push_back, so it is the index that this cell is about to get.
        cell->OnClick = Action<>(*this, [this, slot = static_cast<int>(cells_.size())] { take_(slot); });
        cells_.push_back(cell);
    }
}

// A slot that doesn't exist still takes its space in the row.
void InventoryCell::Show(const MergeGameSettings& settings, const MergeGameItem* slot,
                         const std::set<std::string>& neededKeys) {
    Host().Get<Image>()->SetEnabled(slot != nullptr);
    const bool isEmpty = !slot || slot->Key.empty();
    auto item = isEmpty ? std::nullopt : BoardItemState::Load(settings, slot->Key, slot->Data);
    // A stored key from which no item can be loaded looks like an empty slot.
    if (!item) return item_->Hide();
    AdvanceTimers(*item, UnixNow());
    item->TaskMark = neededKeys.contains(item->Key);
    item_->Show(*item);
}

// A double tap takes only one item: at the second tap, the next item has already moved into the slot.
void InventoryCell::OnPointerClick(PointerEvent& event) {
    // Ignored taps don't prolong the wait, because tapped_ only changes with a tap that counts.
    // Its negative start value lets even a tap at time 0 through.
    if (event.clickTime - tapped_ < doubleTapSeconds) return;
    tapped_ = ThisFrame().real;
    OnClick();
}

void InventoryRow::Offer(int price, bool hasOneCell) {
    buyPanel_->Host().SetActive(price > 0);
    buyPanel_->SetWidth(hasOneCell ? 128 : 270);
    offerText_->Host().SetActive(!hasOneCell);
    slotPriceText_->SetText(Tools::NumberToString(price));
}

void InventoryCell::Describe() {
    Class<InventoryCell> c("Game.MergeGames.MergeGame.InventoryCell");
    c.bases<Component>();
    c.field("item", &InventoryCell::item_).hidden();
}

void InventoryRow::Describe() {
    Class<InventoryRow> c("Game.MergeGames.MergeGame.InventoryRow");
    c.bases<Component>();
    c.parts<&InventoryRow::items_, &InventoryRow::buyPanel_, &InventoryRow::btnBuySlot_, &InventoryRow::slotPriceText_,
            &InventoryRow::offerText_>();
}

void WinInventory::Describe() {
    Class<WinInventory> c("Game.Windows.WinInventory");
    c.bases<WindowAbstract>();
    c.parts<&WinInventory::rowPrefab_, &WinInventory::scrollView_, &WinInventory::hintText_>();
}

}  // namespace Game::MergeGames
