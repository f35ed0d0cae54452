/*
 * Builds a guest's card from an order and keeps its look in step with the items that are
 * available. Setup creates the item slots and reward icons from prefabs and marks the order with
 * no items at all, so a new card starts at a share of 0 until the real counts arrive through
 * MarkTaskItems. The share computed there decides which marks, background and button are shown,
 * and whether a tap on an item is passed on. Taps leave the card as events, and the card itself
 * never fills an order. While the guest is being served, marks and rewards stay frozen, so the
 * card keeps its look although the counts change.
 */
#include "game/orders/task_cell.h"

#include "engine/core/container.h"
#include "game/economy/currency.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/orders/task_board.h"
#include "game/rewards/reward.h"
#include "game/settings/tools.h"
#include "platform/audio/audio.h"
#include "platform/base/frame.h"
#include "platform/effects/skeleton.h"
#include "platform/objects/template.h"
#include "platform/types/describe.h"
#include "platform/ui/layout.h"

namespace Game::MergeGames {

// Returns the width of a card that contains this row.
static float WidthAround(const Object& row) {
    constexpr float margin = 14;
    return PreferredSizeOf(row, Axis::Horizontal) + 2 * margin;
}

// Resets the mark and the sale label too, so both have to be set again after an item is assigned.
void UiTaskBoardItem::Assign(const BoardItem& item, const IMergeGameResourceManager& resm) {
    key_ = item.Key;
    iconImage_->SetSprite(resm.GetResKey(key_, ResKeyType::Item));
    SetMark(Mark::Missing);
    SetOnSale(false);
}

void UiTaskBoardItem::SetMark(Mark mark) {
    mark_ = mark;
    // Ticked and Ready share the same background; only the tick tells them apart.
    taskBack_->SetSprite(mark == Mark::Missing ? "kit:slot" : "kit:slot_have");
    completed_->SetActive(mark == Mark::Ticked);
}

void UiTaskBoardItem::Describe() {
    Class<UiTaskBoardItem> c("Game.MergeGames.MergeGame.UiTaskBoardItem");
    c.bases<Component>();
    c.property("Key", &UiTaskBoardItem::key_);
    c.property("IconImage", +[](UiTaskBoardItem& item) { return item.iconImage_; });
    c.property("TaskMark", +[](UiTaskBoardItem& item) { return item.mark_ != Mark::Missing; });
    c.property("OnSaleFlag", +[](UiTaskBoardItem& item) { return item.saleLabel_->IsActive(); });
    c.field("iconImage", &UiTaskBoardItem::iconImage_).hidden();
    c.field("taskBack", &UiTaskBoardItem::taskBack_).hidden();
    c.field("completed", &UiTaskBoardItem::completed_).hidden();
    c.field("saleLabel", &UiTaskBoardItem::saleLabel_).hidden();
}

// There is less room than on the stack, so items have their small picture if there is one.
void TaskRewardObject::Show(std::shared_ptr<IRewardItem> item) {
    item_ = std::move(item);
    RewardLook look = item_->Look();
    if (const auto* gift = dynamic_cast<const RewardItemMergeGameItem*>(item_.get())) {
        const auto content = Container::Get<IMergeGameResourceManager>();
        // Without an icon resource the sprite from Look() stays.
        if (content->HasIconResource(gift->Key)) look.sprite = content->GetResKey(gift->Key, ResKeyType::ItemIcon);
    }
    // Merge items show their own text instead of an amount, and only if the count isn't 1. So one
    // merge item has no label, while a single unit of another reward still shows its amount.
    const bool isAmount = look.count > 0 && item_->ItemType() != RewardItemType::MergeGameItem;
    iconImage_->SetSprite(look.sprite);
    iconText_->SetText(isAmount ? Tools::GainToString(look.count) : look.text);
    iconText_->Host().SetActive(isAmount || look.count != 1);
}

void TaskRewardObject::Describe() {
    Class<TaskRewardObject> c("Game.MergeGames.MergeGame.TaskRewardObject");
    c.bases<Component>();
    c.field("iconImage", &TaskRewardObject::iconImage_).hidden();
    c.field("iconText", &TaskRewardObject::iconText_).hidden();
}

// --- TaskCell

void TaskCell::OnCreated() {
    // The resting places and the normal width are read once, before anything moves. Later code
    // computes from these values and not from the current ones, so offsets and interrupted hops
    // can't add up.
    guestPosition_ = npcImage_->Host().AnchoredPosition();
    rewardsPosition_ = rewardsPanel_->AnchoredPosition();
    width_ = Host().Size().x;
    btnComplete_->OnClick.Add(*this, [this] {
        // Keeps a second tap from raising the event again while the order is already being filled.
        if (!isBeingServed_) OnComplete.Raise(*this);
    });
}

void TaskCell::Setup(std::shared_ptr<BaseTask> task, const IMergeGameResourceManager& resm) {
    task_ = std::move(task);
    ShowGuest();
    // The list is emptied before the old slots are destroyed, so it never holds slots that are
    // gone.
    for (const auto& item : std::exchange(items_, {})) Destroy(item->Host());
    for (const auto& needed : task_->Items) {
        UiTaskBoardItem& item = Object::Copy(*taskItemPrefab_, taskItemsRoot_.Get());
        item.Assign(*needed, resm);
        item.OnClick.Add(*this, [this](const std::string& key) {
            // An item reports taps only while the order is incomplete. The button's interactable
            // flag stands for the whole card here, even though the button is hidden at that time.
            if (!CanBeCompleted() && btnComplete_->IsInteractable()) OnClickItem.Raise(key);
        });
        items_.push_back(&item);
    }
    ShowRewards();
    // Needs the slots from the loop above, and also sets the background, the button and the width,
    // which depend on the rewards just created.
    MarkTaskItems({});
    SetInteractable(true);
    Remind().RunDetached();
}

void TaskCell::ShowGuest() {
    const std::string& name = task_->CharName;
    // Keeps a figure that already shows this guest, so its animation isn't interrupted.
    if (character_ && character_->Name() == name) return;
    if (character_) Destroy(*character_);
    const std::string path = "characters/" + name;
    const auto file = Template::Exists(path) ? Template::Load(path) : nullptr;
    npcImage_->SetSprite(file ? "" : "guests:" + name);
    if (!file) return;
    character_ = &Object::Copy(file->Root(), &npcImage_->Host());
    auto* figure = character_->Get<Skeleton>();
    const float seconds = figure ? figure->Length("idle") : 0;
    // Starts the loop at the point given by the game time: at 10.5 seconds, a loop of 4 seconds
    // starts at 2.5. Figures with loops of equal length therefore move in step, whenever they were
    // created. A length of 0 must not get here, since fmod can't divide by it.
    if (seconds > 0) figure->Play("idle", true, static_cast<float>(std::fmod(ThisFrame().game, seconds)));
}

void TaskCell::UpdateRewards() {
    // The icons stay as they are until the guest has paid, so GetRewardIcon keeps finding them.
    if (isBeingServed_) return;
    ShowRewards();
    FitWidth();
}

void TaskCell::ShowRewards() {
    for (const auto& old : std::exchange(rewards_, {})) Destroy(old->Host());
    suitcase_->SetActive(BringsSuitcase());
    if (!task_->Reward()) return;
    for (const auto& item : task_->Reward()->GetSortedItems()) {
        // The suitcase has its own picture on the card, and items without effect are left out;
        // GetRewardIcon returns null for both.
        if (item->IsSuitcase() || !item->HasEffect()) continue;
        TaskRewardObject& reward = Object::Copy(*rewardPrefab_, rewardsPanel_.Get());
        reward.Show(item);
        rewards_.push_back(&reward);
    }
}

Ref<Image> TaskCell::GetRewardIcon(const IRewardItem& item) const {
    // Compares addresses, not contents: `item` has to be the very object that the reward holds,
    // and an equal copy isn't found.
    const auto found =
        std::ranges::find(rewards_, &item, [](const auto& reward) { return reward->RewardItem().get(); });
    return found == rewards_.end() ? nullptr : (*found)->Icon();
}

void TaskCell::UpdateSaleLabels(const std::set<std::string>& itemsForSale) {
    for (const Ref<UiTaskBoardItem>& item : items_) item->SetOnSale(itemsForSale.contains(item->Key()));
}

bool TaskCell::BringsSuitcase() const {
    return task_->Reward() && std::ranges::any_of(task_->Reward()->Items(), &IRewardItem::IsSuitcase);
}

// Widens the card if its items or its rewards need more space.
void TaskCell::FitWidth() {
    // Starts from the normal width rather than the current one, so a widened card can shrink
    // again. With a normal width of 180, a row of 200 gives 200 + 2 * 14 = 228.
    const float width = std::max({width_, WidthAround(*taskItemsRoot_), WidthAround(*rewardsPanel_)});
    for (Object* wide : {&Host(), &card_->Host()}) wide->SetSize({width, wide->Size().y});
}

void TaskCell::SetBeingServed(bool isBeingServed) {
    isBeingServed_ = isBeingServed;
    // Ending the service doesn't bring the button back; the next MarkTaskItems decides that.
    if (isBeingServed) btnComplete_->Host().SetActive(false);
}

// Takes the map by value because it uses up the counts. With one "a" available and two needed, the
// first slot takes it, the second finds 0, and the share becomes 0.5.
void TaskCell::MarkTaskItems(std::map<std::string, int> items) {
    if (isBeingServed_) return;
    std::vector<bool> isThere;
    for (const auto& item : items_) {
        const auto found = items.find(item->Key());
        isThere.push_back(found != items.end() && found->second-- > 0);
    }
    const auto count = std::ranges::count(isThere, true);
    const float before = markValue_;
    // An order without items counts as 0, so it can't be completed. If all are there, the division
    // gives exactly 1, which CanBeCompleted relies on.
    markValue_ = items_.empty() ? 0 : static_cast<float>(count) / static_cast<float>(items_.size());
    // Only a rise makes the guest hop; losing items or marking the same state again doesn't.
    if (markValue_ > before) Cheer();
    using Mark = UiTaskBoardItem::Mark;
    for (size_t i = 0; i < items_.size(); i++) {
        // Needs a second pass, since whether a slot is Ready or Ticked depends on the share of the
        // whole order.
        items_[i]->SetMark(!isThere[i] ? Mark::Missing : CanBeCompleted() ? Mark::Ready : Mark::Ticked);
    }
    // An order that can be filled takes precedence over the gold card for the suitcase.
    card_->SetSprite(CanBeCompleted() ? "kit:card_ready" : BringsSuitcase() ? "kit:card_gold" : "kit:card_small");
    constexpr float aboveButton = 24;
    btnComplete_->Host().SetActive(CanBeCompleted());
    rewardsPanel_->SetAnchoredPosition(rewardsPosition_ + Vector2(0, CanBeCompleted() ? aboveButton : 0));
    FitWidth();
}

// Each guest has their own pitch.
void TaskCell::SayHello() const {
    if (!IsActive()) return;  // the player has left the board
    // Gives 0 to 6, so the pitch runs from 0.85 to 1.15; a guest with 3 speaks at 1.0. The same
    // name has the same pitch throughout a session.
    const size_t voice = std::hash<std::string>()(task_->CharName) % 7;
    audio::Play("merge_game:hello", 0.33f, 0, 0.85f + 0.05f * static_cast<float>(voice));
}

// Two hops, the second one lower.
void TaskCell::Cheer() {
    // A new hop replaces one in progress instead of competing with it for the guest's position.
    movements_.CancelAll();
    const Ref<Object> guest = &npcImage_->Host();
    constexpr float height = 18, first = 0.6f;
    movements_.Register({.seconds = 0.7f, .target = guest, .step = [guest, position = guestPosition_](float t) {
        const bool isFirst = t < first;
        const float progress = isFirst ? t / first : (t - first) / (1 - first);
        // Half a sine wave per hop, so the guest is back on the ground at the end of each. At t =
        // 0.3 the first one peaks at 18, at t = 0.8 the second one at 18 * 0.35 = 6.3.
        const float up = std::sin(progress * std::numbers::pi_v<float>) * (isFirst ? 1.f : 0.35f);
        guest->SetAnchoredPosition(position + Vector2(0, height * up));
        guest->SetScale({1 - 0.04f * up, 1 + 0.07f * up});
    }});
}

// A guest whose order can be filled hops from time to time, for players who don't know yet what to press.
Task<> TaskCell::Remind() {
    constexpr float pause = 6;
    while (true) {
        co_await Seconds(pause);
        // Checked anew after each pause, because the order may have changed in the meantime.
        if (CanBeCompleted() && !isBeingServed_) Cheer();
    }
}

void TaskCell::SetInteractable(bool isInteractable) { btnComplete_->SetInteractable(isInteractable); }

void TaskCell::Press() {
    if (btnComplete_->IsInteractable()) btnComplete_->Click();
}

// Looks upwards through the parents, so the order of a card can only be read or set while it is
// below a TaskBoard.
Ref<TaskBoard> TaskCell::Ribbon() const { return Host().GetInParents<TaskBoard>(); }

void TaskCell::Describe() {
    Class<TaskCell> c("Game.MergeGames.MergeGame.TaskCell");
    c.bases<Component>();
    c.property("Task", &TaskCell::GetTask);
    c.property("Items", &TaskCell::Items);
    // Appends to the given list, or to a new one, and returns the result. An order for two equal
    // items adds their key twice.
    c.method("GetTaskItemsKeys", +[](const TaskCell& cell, std::optional<std::vector<std::string>> keys) {
        if (!keys) keys.emplace();
        for (const auto& item : cell.items_) keys->push_back(item->Key());
        return *keys;
    });
    c.property("Order", +[](const TaskCell& cell) { return cell.Ribbon()->OrderOf(cell); },
               +[](const TaskCell& cell, int order) { cell.Ribbon()->SetOrder(cell, order); });
    // Reading takes the parents into account, but writing switches only the card itself: under a
    // hidden parent it still reads false after being set to true.
    c.property("Visible", +[](const TaskCell& cell) { return cell.Host().IsActiveInHierarchy(); },
               +[](const TaskCell& cell, bool isVisible) { cell.Host().SetActive(isVisible); });
    c.method("GetRewardIcon", &TaskCell::GetRewardIcon);
    c.property("TaskMarkValue", &TaskCell::TaskMarkValue);
    c.property("BtnCompleteVisible", +[](const TaskCell& cell) { return cell.btnComplete_->Host().IsActive(); });
    c.property("Interactable", +[](const TaskCell& cell) { return cell.btnComplete_->IsInteractable(); },
               &TaskCell::SetInteractable);
    c.property("RectTransform", +[](TaskCell& cell) { return Ref<Object>(&cell.Host()); });
    c.field("body", &TaskCell::body_).hidden();
    c.field("taskItemsRoot", &TaskCell::taskItemsRoot_).hidden();
    c.field("rewardsPanel", &TaskCell::rewardsPanel_).hidden();
    c.field("npcImage", &TaskCell::npcImage_).hidden();
    c.field("suitcase", &TaskCell::suitcase_).hidden();
    c.field("card", &TaskCell::card_).hidden();
    c.field("btnComplete", &TaskCell::btnComplete_).hidden();
    c.field("taskItemPrefab", &TaskCell::taskItemPrefab_).hidden();
    c.field("rewardPrefab", &TaskCell::rewardPrefab_).hidden();
}

}  // namespace Game::MergeGames
