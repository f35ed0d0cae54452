/*
 * Carries an order from the tap on its card to the guest's payment. Setup() must come first, as
 * marking and delivery use the session, view and script it stores. A tap passes through
 * OnClickTaskItem() and an interstitial to Complete(), which copies the items, lets Store() fill
 * the order, and starts Serve() as a detached coroutine around Show(). Marks are renewed after
 * landings, new orders and deliveries; `isMarking_` keeps that from being entered twice and holds
 * it back while an order is being stored.
 */
#include "game/merge_screen/orders_on_board.h"

#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/ads/ads.h"
#include "game/cloud_save/cloud_helper.h"
#include "game/economy/player_game.h"
#include "game/hud/counters.h"
#include "game/merge_screen/board_analytics.h"
#include "game/merge_screen/win_item_information.h"
#include "game/orders/order_sources.h"
#include "game/rewards/currency_helper.h"
#include "game/rewards/reward.h"
#include "game/shop/bank_manager.h"
#include "platform/audio/audio.h"
#include "platform/base/cleanup.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {
namespace {

const VortaLog log = LogManager::GetLogger("MergeGameScene");

// The cast isn't checked at run time: Orders() must be an OrderSources, and callers must have made
// sure that it isn't null.
OrderSources& Sources(BoardSession& session) { return static_cast<OrderSources&>(*session.Resources().Orders()); }

// The picture belongs to the flight once there is one. If AnimateToStack() returns 0, it is
// destroyed here, or it would stay on the ribbon.
void ThrowToStack(const RewardItemMergeGameItem& gift, Vector2 from, Object& ribbon) {
    Object& picture = Object::Make("gift", &ribbon);
    picture.SetSize({90, 90});
    picture.SetWorldPosition(from);
    picture.Add<Image>().SetSprite(gift.Look().sprite);
    const FlightPath path{.seconds = 0.4f, .ease = Ease::InSine, .rise = 120};
    const int flight = Container::Get<UI::ICurrencyUIHandlersManager>()->AnimateToStack(picture, gift.Count, {}, path);
    if (flight == 0) Destroy(picture);
}

}  // namespace

void OrdersOnBoard::Setup(BoardSession& session, BoardView& view, LuaApi& script) {
    session_ = &session;
    view_ = &view;
    script_ = &script;
    // Without orders the ribbon is hidden and nothing is subscribed, so the handlers below can
    // rely on their existence.
    taskBoard_->Host().SetActive(session.Resources().Orders() != nullptr);
    if (!session.Resources().Orders()) return;
    taskBoard_->OnCardsMoving.Add(view.Animator(), &ItemsAnimator::Count);  // new orders already move during Setup()
    taskBoard_->Setup();
    taskBoard_->OnComplete.Add(*this, [this](TaskCell& cell) { OnClickTaskItem(cell); });
    taskBoard_->OnClickItemInfo.Add(*this, [this](const std::string& key) {
        audio::Play("preload:menu_click");
        if (const auto item = BoardItem::TryCreate(key, session_->Resources())) Open<WinItemInformation>(*item);
    });
    FollowSales();
    taskBoard_->OnNewTasks.Add(*this, [this] { MarkTaskItems(false); });
    view.OnLanded.Add(*this, [this](bool isMerge) {
        // The sound is for a merge that makes one more order ready, such as from 1 to 2. A plain
        // move that does the same stays silent.
        const int before = taskBoard_->GetTasksToCompleteCount();
        MarkTaskItems(false);
        if (isMerge && taskBoard_->GetTasksToCompleteCount() > before) PlaySound("produce_task_item", 0.7f);
    });
    MarkTaskItems(true);
}

void OrdersOnBoard::FollowSales() {
    std::shared_ptr<IMergeGameItemsShopGroup> shop;
    if (!Container::Get<IBankManager>()->TryGetProductGroup(ProductGroupType::MergeGameItemsShop, shop))
        return LogError("MergeGameItemsShop is not found");
    // The handler is kept in the shop's own event. Capturing the shared pointer would make the
    // shop own itself and never be freed, so a raw one is used.
    const auto update = [this, shop = shop.get()] { taskBoard_->UpdateSaleLabels(shop->ItemsForSale()); };
    shop->OnItemsForSaleChanged.Add(*this, update);
    // The event reports only later changes, so the labels are set once by hand.
    update();
}

// CheckMaxLevelTasks() can add orders, which calls this function again.
void OrdersOnBoard::MarkTaskItems(bool isForced) {
    if (isMarking_ || !session_->Resources().Orders()) return;
    isMarking_ = true;
    Cleanup marked([this] { isMarking_ = false; });
    // Comes before the keys are collected, so that orders added here are already included in them.
    Sources(*session_).CheckMaxLevelTasks();
    const std::set<std::string> keys = taskBoard_->GetTaskItemsKeys();
    taskBoard_->MarkTaskItems(session_->MarkTaskItems(keys), isForced);
    // Lifts the guard before the view, the listeners and the script are called, so that they can
    // cause a new marking. If something above throws, the Cleanup lifts it.
    marked.Run();
    view_->ShowTaskMarks();
    OnMarked.Raise(keys);
    script_->CheckTutorial();
}

// --- Filling an order

void OrdersOnBoard::OnClickTaskItem(TaskCell& cell) {
    // An item in the player's hand might be one that the order needs, so nothing is filled during
    // a drag.
    if (!acceptsTouches_ || view_->Held().IsHeld()) return;
    const BaseTask& task = *cell.GetTask();
    if (task.Items.empty()) return log.Error("OnClickTaskItem. Task items list is empty");
    view_->Animator().SettleAll();
    if (session_->FindItems(task).size() < task.Items.size()) return log.Error("OnClickTaskItem. Task is not complete");
    // The order is completed from the callback. By then the card may be gone, and Complete()
    // searches for the items anew.
    Container::Get<IInterstitialShowController>()->TryShowInterstitial(InterstitialPlace::TaskComplete,
                                                                       {*this, [this, card = Ref<TaskCell>(&cell)] {
        if (card) Complete(card);
    }});
}

void OrdersOnBoard::Complete(Ref<TaskCell> cell) {
    const std::shared_ptr<BaseTask> task = cell->GetTask();
    const std::vector<int> cells = session_->FindItems(*task);
    if (cells.size() < task->Items.size()) return;  // the items have changed during the ad
    // Items and positions are copied now, because the cells no longer hold them once the order is
    // filled. The mark is cleared only in the copies, which are what flies to the guest.
    std::vector<BoardItemState> items;
    std::vector<Vector2> from;
    for (const int index : cells) {
        items.push_back((*session_->GetBoard())[index].Item);
        items.back().TaskMark = false;
        from.push_back(view_->Cells()[index]->Center());
        if (index == view_->Selected()) view_->Unselect();
    }
    cell->SetBeingServed(true);
    if (!Store(task)) return;
    Serve(cell, std::move(items), std::move(from)).RunDetached();
}

// Freezes the counters and the ribbon until the guest pays.
bool OrdersOnBoard::Store(const std::shared_ptr<BaseTask>& task) {
    Container::Get<UI::ICurrencyUIHandlersManager>()->SuspendUpdate();
    taskBoard_->Hold();
    // Makes MarkTaskItems() return at once while the order is stored and its events are shown.
    // Show() catches up on the marking afterwards.
    isMarking_ = true;
    const Cleanup stored([this] { isMarking_ = false; });
    const BoardEvents events = session_->FillOrder(task);
    view_->Show(events);
    return !events.empty();
}

// The order is already stored as filled, so whatever fails here, the guest leaves, and the ribbon can be used again.
Task<> OrdersOnBoard::Serve(Ref<TaskCell> cell, std::vector<BoardItemState> items, std::vector<Vector2> from) {
    taskBoard_->SetRibbonInteractable(false);
    const Ref<ItemsAnimator> animator = &view_->Animator();
    // Counts the whole delivery as one running animation, including the pauses between its steps.
    // The Cleanup takes it back on every way out, unless the animator has been destroyed
    // meanwhile.
    animator->Count(1);
    const Cleanup served([animator] {
        if (animator) animator->Count(-1);
    });
    // The coroutine runs detached, so no caller could receive an exception. The handler does what
    // Show() would have done at its end: it updates the stack and lets the counters run again.
    try {
        co_await Show(cell, std::move(items), std::move(from));
    } catch (const std::exception& error) {
        log.Error("A filled order can't be shown: {}", error.what());
        taskBoard_->UpdateStackState(true);
        Container::Get<UI::ICurrencyUIHandlersManager>()->ResumeUpdate();
    }
    // The card may have been destroyed while the coroutine was suspended.
    if (cell) cell->SetBeingServed(false);
    taskBoard_->SetRibbonInteractable(true);
    taskBoard_->UpdateDecorNotification(false);
    taskBoard_->UpdateTasks(false);
    ExecuteCloudSync();
    // Comes after UpdateTasks(), so that the marks fit the orders now on the ribbon.
    MarkTaskItems(false);
}

// The items fly to the guest one after the other. Then the guest leaves and pays.
Task<> OrdersOnBoard::Show(Ref<TaskCell> cell, std::vector<BoardItemState> items, std::vector<Vector2> from) {
    constexpr float between = 0.12f;
    // Holds the order itself, since the card may vanish during the flights while the reward and
    // the script still need the order.
    const std::shared_ptr<BaseTask> task = cell->GetTask();
    MarkTaskItems(false);  // other orders may need the same item
    Analytics::OrderFilled(*task);
    // The first item waits for the time that BringIntoView() returns, each further one 0.12 s
    // longer: after 0.5 come 0.62 and 0.74.
    float delay = taskBoard_->BringIntoView(*cell);
    std::vector<Task<>> flights;
    const size_t count = std::min(items.size(), cell->Items().size());  // a script may have changed the order
    for (size_t i = 0; i < count; i++, delay += between)
        flights.push_back(view_->Animator().MoveItemToTask(&cell->Items()[i]->Icon(), items[i], from[i], delay));
    // Goes on only when the last item has arrived, whichever that is.
    for (const Task<>& flight : flights) {
        co_await flight;
    }
    PlaySound("complete_task", 1);
    // Read before Dismiss(), after which the card may be gone. The rewards start from here.
    const Vector2 guest = cell ? cell->Host().ToWorld(cell->Host().Rectangle().Center()) : Vector2();
    if (cell) co_await Seconds(taskBoard_->Dismiss(*cell));
    taskBoard_->UpdateStackState(false);
    // Must precede the IsFlying() check below, because this starts the flights of currency.
    ThrowRewards(*task, guest);
    OnGuestPays.Raise(guest);
    const auto counters = Container::Get<UI::ICurrencyUIHandlersManager>();
    if (!counters->IsFlying()) counters->ResumeUpdate();  // the order pays no currency
    script_->OnTaskCompleteByClick(task);
}

void OrdersOnBoard::ExecuteCloudSync() { Container::Get<ICloudHelper>()->ScheduleUploadProgress(20); }

void OrdersOnBoard::ThrowRewards(const BaseTask& task, Vector2 from) {
    if (!task.Reward()) return;
    const auto counters = Container::Get<UI::ICurrencyUIHandlersManager>();
    // Currencies fly to their counters and board items to the stack. Other kinds of reward get no
    // flight here.
    for (const auto& item : task.Reward()->Items()) {
        if (const auto* currency = dynamic_cast<const RewardItemCurrency*>(item.get()))
            counters->AnimateCharging(currency->Value.Currency,
                                      UI::CalcObjectsQuantity(currency->Value.Value, 1, 12, 1, 12), from);
        else if (const auto* gift = dynamic_cast<const RewardItemMergeGameItem*>(item.get()))
            ThrowToStack(*gift, from, taskBoard_->Host());
    }
}

void OrdersOnBoard::Describe() {
    Class<OrdersOnBoard> c("Game.MergeGames.MergeGame.OrdersOnBoard");
    c.bases<Component>();
    c.parts<&OrdersOnBoard::taskBoard_>();
}

}  // namespace Game::MergeGames
