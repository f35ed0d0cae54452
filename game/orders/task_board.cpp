/*
 * Keeps the ribbon's cards in step with the orders and animates each change. Events of the sources
 * lead to UpdateTasks, which compares the current orders with `cells_`, lets old cards leave and
 * adds new ones; MarkTaskItems then sorts them by available items. Changes of the layout run
 * inside Rearrange, which slides the cards from their old places to the new ones. `cells_` lists
 * the guests in display order without those who are leaving, and `isHeld_` delays updates until
 * UpdateStackState clears it.
 */
#include "game/orders/task_board.h"

#include "engine/core/container.h"
#include "engine/database/after_commit.h"
#include "engine/scenes/scenes_manager.h"
#include "game/decor/decor_locations_manager.h"
#include "game/economy/player_game.h"
#include "game/hud/counters.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/orders/task_generator.h"
#include "game/rewards/reward_item.h"
#include "platform/base/cleanup.h"
#include "platform/types/describe.h"
#include "platform/ui/layout.h"

namespace Game::MergeGames {

// Seconds in which a card moves by this number of places. If it only makes room, that counts as one.
static float SlideTime(int places) { return std::min(0.3f * std::sqrt(static_cast<float>(std::max(places, 1))), 1.5f); }

static constexpr float leavingTime = 0.2f;  // seconds in which a guest's card disappears

static IMergeGameResourceManager& Content() { return *Container::Get<IMergeGameResourceManager>(); }

void TaskBoard::Setup() {
    // Orders may change inside a database transaction, so the board reads them only after the
    // commit.
    for (const auto& source : Content().Orders()->Generators())
        source->OnTasksChanged.Add(*this, [this](ITaskGenerator*) { AfterCommit([this] { OnTasksChanged(); }); });
    Content().OnEndlessModeChanged.Add(*this, [this](bool) { ResetTasks(); });
    Container::Get<IEventCurrencies>()->OnEventsChanged.Add(*this, [this] {
        Rearrange([this] {
            for (const Ref<TaskCell>& cell : cells_) cell->UpdateRewards();
        });
    });
    Content().OnCollectionsPropsChanged.Add(*this, [this] { UpdateDecorNotification(false); });
    Container::Get<IDecorLocationsManager>()->OnLocationChanged.Add(*this, [this] { UpdateDecorNotification(false); });
    // The number of shown items depends on the rows and on the pictures still flying, so both
    // events lead to the same update.
    Container::Get<IDbAccess>()->OnStackChanged.Add(*this, &TaskBoard::OnStackChanged);
    Container::Get<UI::ICurrencyUIHandlersManager>()->OnItemsArrived.Add(*this, &TaskBoard::OnStackChanged);
    Container::Get<IPlayerGame>()->OnCurrencyChanged.Add(*this, &TaskBoard::OnMoneyChanged);
    decorNotification_->OnClick.Add(*this, [this](int stage) {
        // Stored before the event is raised, so that its listeners can already read it.
        Container::Get<IDecorLocationsManager>()->RestoreStage = stage;
        OnClickDecorNotification.Raise(stage);
    });
    for (Object* item : contentRt_->Children()) {
        auto* special = item->Get<SpecialTaskBoardItem>();
        if (!special) continue;
        specialItems_.emplace_back(special);
        special->OnActiveChanged.Add(*this, [this, item = Ref<Object>(item), special](bool isForced) {
            OnSpecialItemChanged(item, special->Active(), isForced);
        });
        // An item that became active before the board listened has raised its event in vain, so
        // its object is shown here.
        if (special->Active()) item->SetActive(true);
    }
    UpdateStackState(true);
    UpdateTasks(true);
    // Comes last because the panel for missing orders depends on both the guests and this
    // notification.
    UpdateDecorNotification(true);
}

// --- Orders

// While an order is being filled, the next guest waits until its own has left.
void TaskBoard::OnTasksChanged() {
    // The change isn't queued. UpdateTasks compares complete lists, so a later call catches up
    // with whatever was skipped here.
    if (isHeld_) return;
    UpdateTasks(false);
    OnNewTasks.Raise();
}

void TaskBoard::ResetTasks() {
    UpdateTasks(true);
    // UpdateTasks has reset `isMarked_`, so the same map isn't rejected as unchanged. It is copied
    // because MarkTaskItems assigns to `marked_`.
    MarkTaskItems(std::map(marked_), true);
    OnNewTasks.Raise();  // which may need other items of the board
}

TaskCell& TaskBoard::AddCell(const std::shared_ptr<BaseTask>& task) {
    TaskCell& cell = Object::Copy(*taskCellPrefab_, contentRt_.Get());
    // The card joins `cells_` only after this call, so the first one is named task_cell01.
    cell.Host().SetName(fmt::format("task_cell{:02}", cells_.size() + 1));
    cell.Setup(task, Content());
    cell.UpdateSaleLabels(itemsForSale_);
    cell.OnComplete.Add(*this, [this](TaskCell& pressed) {
        // A card that is leaving has left `cells_` but can be pressed until it is destroyed. Such
        // a press must not complete the order again.
        const bool isLeaving = std::ranges::find(cells_, &pressed, &Ref<TaskCell>::Get) == cells_.end();
        if (!isLeaving) OnComplete.Raise(pressed);
    });
    cell.OnClickItem.Add(*this, [this](const std::string& key) { OnClickItemInfo.Raise(key); });
    return cell;
}

void TaskBoard::UpdateSaleLabels(std::set<std::string> itemsForSale) {
    // Kept for the cards that AddCell creates later.
    itemsForSale_ = std::move(itemsForSale);
    for (const Ref<TaskCell>& cell : cells_) cell->UpdateSaleLabels(itemsForSale_);
}

void TaskBoard::UpdateTasks(bool isForced, const Animations::Completion& onFinish) {
    // Makes the next MarkTaskItems run even with an unchanged map, since new cards have neither
    // marks nor a sorted place.
    isMarked_ = false;
    std::vector<std::shared_ptr<BaseTask>> tasks;
    Content().GetTasks(tasks);  // the sources look for new orders, which aren't in this list yet
    // AppendTasks adds to the list, so it has to be empty, or orders would occur twice.
    tasks.clear();
    if (const auto& sources = Content().Orders()) sources->AppendTasks(tasks);
    for (const auto& task : tasks)
        for (const auto& item : task->Items)
            Content().PropsStorage()->SetItemProperties(item->Key, ItemProperties::VisibleInTasks);

    // Runs over a copy because the loop erases from `cells_`. A card that is being served stays
    // even if its order is already gone from the sources.
    for (const Ref<TaskCell>& cell : std::vector(cells_)) {
        if (cell->IsBeingServed() || std::ranges::find(tasks, cell->GetTask()) != tasks.end()) continue;
        // Leave expects a guest who is no longer in the list; otherwise LineUpGuests would still
        // count the card after its destruction.
        std::erase(cells_, cell);
        if (isForced)
            Destroy(cell->Host());
        else
            Leave(&cell->Host(), &cell->Body(), Then::Destroy);
    }
    std::vector<Ref<TaskCell>> added;
    // New cards go to the end of `cells_` and wait there for the next sorting. Rearrange doesn't
    // slide them, as they didn't exist before the change; they grow in Appear instead.
    Rearrange([&] {
        for (const auto& task : tasks) {
            if (std::ranges::find(cells_, task, [](const auto& cell) { return cell->GetTask(); }) != cells_.end())
                continue;
            added.emplace_back(&AddCell(task));
            cells_.push_back(added.back());
        }
    }, isForced);
    if (!isForced) {
        for (const Ref<TaskCell>& cell : added) {
            // All new cards grow for the same time, so `onFinish` is attached to the last one and
            // is called once. Without any such animation it is called at the end of this method.
            Appear(&cell->Body(), cell == added.back() ? onFinish : Animations::Completion());
            cell->SayHello();
        }
    }
    UpdateNoTaskPanel(isForced);
    if (isForced || added.empty()) onFinish(isForced);
}

// Sorts the guests by the share of their items that is available. The ribbon opens at the first one, since the cards of
// events may fill the view.
void TaskBoard::MarkTaskItems(const std::map<std::string, int>& itemsForMark, bool isForced) {
    // Returns early only if the map is unchanged and no UpdateTasks came in between. This also
    // holds for forced calls, which then don't scroll either.
    if (std::exchange(isMarked_, true) && itemsForMark == marked_) return;
    marked_ = itemsForMark;
    for (const Ref<TaskCell>& cell : cells_) cell->MarkTaskItems(itemsForMark);
    // Descending and stable: guests A, B, C with shares 0.5, 1 and 0.5 become B, A, C, so equal
    // guests don't swap places.
    std::ranges::stable_sort(cells_, std::greater(), [](const auto& cell) { return cell->TaskMarkValue(); });
    Rearrange([&] { LineUpGuests(); }, isForced);
    if (isForced && !cells_.empty()) FocusOn(cells_[0]->Host());
}

std::set<std::string> TaskBoard::GetTaskItemsKeys() const {
    std::set<std::string> keys;
    for (const Ref<TaskCell>& cell : cells_)
        for (const auto& item : cell->GetTask()->Items) keys.insert(item->Key);
    return keys;
}

bool TaskBoard::HasOneTaskWithItem(const std::string& key) const {
    if (cells_.size() != 1) return false;
    const auto& items = cells_[0]->GetTask()->Items;
    return items.size() == 1 && items[0]->Key == key;
}

int TaskBoard::GetTasksToCompleteCount() const {
    return static_cast<int>(std::ranges::count_if(cells_, [](const auto& cell) { return cell->CanBeCompleted(); }));
}

// Returns the number of guests if the card isn't among them, for example because it is leaving.
// SetOrder then throws at `at`.
int TaskBoard::OrderOf(const TaskCell& cell) const {
    return static_cast<int>(std::ranges::find(cells_, &cell, &Ref<TaskCell>::Get) - cells_.begin());
}

void TaskBoard::SetOrder(const TaskCell& cell, int order) {
    const Ref<TaskCell> moved = cells_.at(OrderOf(cell));
    std::erase(cells_, moved);
    // The limit is taken after the removal. With four guests, order 9 becomes 3, which is the end
    // of the remaining three.
    cells_.insert(cells_.begin() + std::clamp<int>(order, 0, std::ssize(cells_)), moved);
    Rearrange([&] { LineUpGuests(); }, true);
}

void TaskBoard::SetRibbonInteractable(bool isInteractable) {
    scroll_->SetEnabled(isInteractable);
    for (const Ref<TaskCell>& cell : cells_) cell->SetInteractable(isInteractable);
    for (const auto& item : specialItems_) item->SetInteractable(isInteractable);
}

// --- Other items

void TaskBoard::UpdateStackState(bool isForced) {
    // Ends the hold before the stack is shown, so that items which arrived meanwhile are counted
    // now.
    isHeld_ = false;
    ShowStack(isForced);
}

// New items appear once their pictures have arrived, or at once if `isForced`. Those that the player takes always
// disappear at once.
void TaskBoard::ShowStack(bool isForced) {
    const auto rows = Container::Get<IDbAccess>();
    const int count = rows->GetItemsCountInStack();
    int shown = count;
    if (!isForced) {
        // With five items of which two are on their way, three have arrived. If two were shown,
        // the stack now shows three. During a hold nothing counts as arrived, so the number can't
        // grow, but `count` still lowers it when items are taken.
        const int arrived = isHeld_ ? 0 : count - Container::Get<UI::ICurrencyUIHandlersManager>()->ItemsOnTheWay();
        shown = std::min(count, std::max(stack_->Count(), arrived));
    }
    std::string key, sprite;
    // Passes over the items on top that aren't shown yet: with five rows and three shown, the
    // offset is 2.
    if (shown > 0 && rows->TryGetTopItemFromStack(key, count - shown))
        sprite = Content().GetResKey(key, ResKeyType::Item);
    // Stays open with nothing shown while pictures are on their way, so that they have a place to
    // arrive at.
    stack_->Show(sprite, shown, shown > 0 || (count > 0 && !isHeld_), isForced);
}

void TaskBoard::OnMoneyChanged(CurrencyType currency, int64_t, int64_t) {
    if (currency == CurrencyType::Gold) UpdateDecorNotification(false);
}

void TaskBoard::UpdateDecorNotification(bool isForced) {
    if (isHeld_ && !isForced) return;
    int stage = -1;
    const int count = Container::Get<IDecorLocationsManager>()->GetStagesToComplete(stage);
    decorNotification_->Show(count, stage, isForced);
    UpdateNoTaskPanel(isForced);
}

void TaskBoard::UpdateNoTaskPanel(bool isForced) {
    // Shown if no guest is left but a stage can be paid for. It reads the notification's state, so
    // that one has to be updated first.
    noTaskPanel_->Show(cells_.empty() && decorNotification_->Active(), isForced);
}

void TaskBoard::OnSpecialItemChanged(const Ref<Object>& item, bool isActive, bool isForced) {
    const Ref<Object> body = item->Children().at(0);
    scales_.CancelGroup(*body);  // it may be disappearing
    // The object stays active while it shrinks; Leave deactivates it afterwards and closes the
    // gap.
    if (!isActive && !isForced) return Leave(item, body, Then::Hide);
    Rearrange([&] { item->SetActive(isActive); }, isForced);
    if (isActive && !isForced) Appear(body);
}

// --- Animations

void TaskBoard::Rearrange(const std::function<void()>& change, bool isForced) {
    // Each card consists of an item, which the layout places, and its body, which is drawn at an
    // offset from it. The layout can thus jump to the final state at once while the bodies catch
    // up.
    struct Card {
        Ref<Object> item, body;
        float x;
        int index;
    };
    std::vector<Card> before;
    for (Object* item : contentRt_->Children()) {
        if (!item->IsActive() || item->Children().empty()) continue;
        Object* body = item->Children()[0];
        // The body's offset is included, so a card that is still sliding goes on from where it is
        // seen, not from its place in the layout.
        before.push_back({item, body, item->LocalPosition().x + body->AnchoredPosition().x, item->Index()});
    }
    change();
    // Applied immediately, because the loop below needs the new positions.
    RebuildLayout(*contentRt_);
    for (const Card& card : before) {
        // The change may have destroyed or hidden the card.
        if (!card.item || !card.item->IsActive()) continue;
        // A card seen at 300 whose place is now at 100 gets the distance 200. Its body starts
        // there and slides to 0.
        const float distance = card.x - card.item->LocalPosition().x;
        if (isForced) {
            slides_.CancelGroup(*card.body);
            card.body->SetAnchoredPosition({});
        } else if (std::abs(distance) > 1) {
            // The time grows with the root of the places passed: four take 0.6 seconds, and from
            // 25 on it stays at 1.5.
            Slide(card.body, distance, SlideTime(std::abs(card.index - card.item->Index())));
        }
    }
}

// Ends the card's previous animation of this kind.
void TaskBoard::Animate(Animations& animations, const Tween& tween, const Ref<Object>& body,
                        const Animations::Completion& onFinish) {
    // Raised before the cancellation, so that the sum doesn't reach zero in between if the old
    // animation reports its end there.
    OnCardsMoving.Raise(1);
    animations.CancelGroup(*body);
    const auto done = [this, onFinish](bool forced) {
        // Counts down only after `onFinish`, which may start further animations, as Leave does.
        // Listeners thus see one uninterrupted movement.
        const Cleanup counted([this] { OnCardsMoving.Raise(-1); });
        onFinish(forced);
    };
    animations.Register(tween, done, *body);
}

void TaskBoard::Slide(Ref<Object> body, float from, float seconds) {
    const auto step = [body, from](float t) { body->SetAnchoredPosition({from * (1 - t), 0}); };
    // Set at once, so that the card isn't seen at its new place before the first step.
    body->SetAnchoredPosition({from, 0});
    Animate(slides_, {.seconds = seconds, .target = body, .step = step}, body);
}

void TaskBoard::Appear(Ref<Object> body, const Animations::Completion& onFinish) {
    const auto step = [body](float t) { body->SetScale(t); };
    Animate(scales_, {.seconds = 0.3f, .ease = Ease::InOutSine, .target = body, .step = step, .settles = true}, body,
            onFinish);
}

// Returns how long the card takes to shrink, so that the caller can wait. `cell` is destroyed
// after that and must not be used any more.
float TaskBoard::Dismiss(TaskCell& cell) {
    std::erase(cells_, Ref<TaskCell>(&cell));
    Leave(&cell.Host(), &cell.Body(), Then::Destroy);
    return leavingTime;
}

void TaskBoard::Leave(Ref<Object> item, Ref<Object> body, Then then) {
    const bool isKept = then == Then::Hide;
    const Tween shrinking{.seconds = isKept ? 0.5f : leavingTime,
                          .ease = isKept ? Ease::InOutSine : Ease::InBack,
                          .target = body,
                          .step = [body](float t) { body->SetScale(1 - t); }};
    Animate(scales_, shrinking, body, [this, item, body, isKept](bool) {
        if (!item) return;
        Rearrange([&] {
            if (isKept) return item->SetActive(false);
            Destroy(*item);
            // The guest's place is free only now, so the others take their order from `cells_`
            // again and slide together.
            LineUpGuests();
        });
        // A later forced activation skips Appear and would otherwise show the item at scale 0.
        if (isKept) body->SetScale(1);
    });
}

float TaskBoard::BringIntoView(const TaskCell& cell) {
    const auto it = std::ranges::find(cells_, &cell, &Ref<TaskCell>::Get);
    if (!cell.GetTask()->RewardHasMergeGameItem() || it == cells_.end()) return FocusOn(cell.Host());
    // Computed before the rotation, after which `it` points to another guest. From A, B, C, D, the
    // guest C moves two places and gives C, A, B, D.
    const auto places = static_cast<int>(it - cells_.begin());
    std::rotate(cells_.begin(), it, it + 1);
    Rearrange([&] { LineUpGuests(); });
    // Returns the longer of both movements. SlideTime counts at least one place, so a guest who is
    // already first needs the 0 here.
    return std::max(places > 0 ? SlideTime(places) : 0, FocusOn(stack_->Active() ? stack_->Host() : cell.Host()));
}

// Sorts the guests like `cells_`. One who is leaving isn't in that list, and keeps their place until they are gone.
void TaskBoard::LineUpGuests() {
    auto next = cells_.begin();
    // Each child is moved to the end once, so the order of these moves becomes the final order.
    // Where a guest stood, the next one of `cells_` is moved, and other items keep their slots:
    // stack, A, leaving, B with the list B, A become stack, B, leaving, A. The copy is needed
    // because the moves change the children.
    for (Object* card : std::vector(contentRt_->Children())) {
        const bool isGuest =
            std::ranges::find(cells_, card, [](const auto& cell) { return &cell->Host(); }) != cells_.end();
        (isGuest ? (*next++)->Host() : *card).MoveToEnd();
    }
}

// Scrolls to the item, unless it is completely visible and `isForced` is false. Returns the duration in seconds.
float TaskBoard::FocusOn(const Object& item, bool isForced, const Animations::Completion& onFinish) {
    // Zero or less means that all cards fit into the view and there is nothing to scroll.
    const float scrollRange = contentRt_->Size().x - scroll_->Viewport().Size().x;
    const Rect card = item.RectangleIn(scroll_->Viewport()), view = scroll_->Viewport().Rectangle();
    const bool isVisible = card.x >= view.x && card.x + card.width <= view.x + view.width;
    if (scrollRange <= 0 || (isVisible && !isForced)) {
        // Callers may wait for `onFinish`, so it is called even if nothing moves.
        onFinish(false);
        return 0;
    }
    const Vector2 to = scroll_->PositionOf(item);
    // The positions are fractions of the scroll range, so the product is a distance, covered at
    // 3000 units per second. Half of a range of 3000 takes 0.5 seconds; short ways take at least
    // 0.2.
    const float seconds = std::max(std::abs(to.x - scroll_->Position().x) * scrollRange / 3000, 0.2f);
    scrolls_.CancelAll();
    scrolls_.Register(scroll_->TweenTo(to, seconds, Ease::InOutSine), onFinish);
    return seconds;
}

void TaskBoard::Describe() {
    Class<TaskBoard> c("Game.MergeGames.MergeGame.TaskBoard");
    c.bases<Component>();
    c.parts<&TaskBoard::stack_, &TaskBoard::decorNotification_, &TaskBoard::noTaskPanel_, &TaskBoard::taskCellPrefab_,
            &TaskBoard::contentRt_, &TaskBoard::scroll_>();
    c.method("GetTasksToCompleteCount", &TaskBoard::GetTasksToCompleteCount);
    c.method("HasOneTaskWithItem", &TaskBoard::HasOneTaskWithItem);
    c.method("GetTaskItemsKeys", &TaskBoard::GetTaskItemsKeys);
    c.method("ResetTasks", &TaskBoard::ResetTasks);
    c.method("AddTasks", &TaskBoard::UpdateTasks);
    c.method("MarkTaskItems", &TaskBoard::MarkTaskItems);
    // Repeats the last marking. As the map is the same, this has an effect only if UpdateTasks ran
    // since then.
    c.method("MarkTaskItemsIfNeed",
             +[](TaskBoard& board, bool isForced) { board.MarkTaskItems(std::map(board.marked_), isForced); });
    c.staticProperty("HasCurrentSceneMergeGame",
                     +[] { return Container::Get<IScenesManager>()->CurSceneName() == "merge_game"; });
    c.method("UpdateStackState", &TaskBoard::UpdateStackState);
    c.method("UpdateDecorNotification", &TaskBoard::UpdateDecorNotification);
    c.property("Cells", &TaskBoard::Cells);  // those of orders, in display order
    c.property("DecorNotifications", +[](TaskBoard& board) { return board.decorNotification_; });
    c.property("Stack", +[](TaskBoard& board) { return board.stack_; });
    c.property("StackRectTransform", +[](TaskBoard& board) { return Ref<Object>(&board.stack_->Host()); });
    c.method("SetRibbonInteractable", &TaskBoard::SetRibbonInteractable);
    // Scripts know the members below as those of an object of its own.
    c.property("TasksRibbonAnimator", +[](TaskBoard& board) { return Ref<TaskBoard>(&board); });
    // Scrolling doesn't count as an animation here.
    c.property("IsAnimation", +[](const TaskBoard& board) { return board.slides_.IsAny() || board.scales_.IsAny(); });
    c.method("SetScrollInteractive", +[](TaskBoard& board, bool isEnabled) { board.scroll_->SetEnabled(isEnabled); });
    c.method("FocusOnPosition", +[](TaskBoard& board, int index, bool isForced, const Action<bool>& onFinish) {
        // The index counts all children of the ribbon, including special items and guests who are
        // leaving, so it isn't an index into `Cells`.
        board.FocusOn(*board.contentRt_->Children().at(static_cast<size_t>(index)), isForced, onFinish);
    });
}

}  // namespace Game::MergeGames
