/*
 * Runs the board's actions for the player and ties them to balances, daily tasks and orders. Drop,
 * Activate and FillOrder follow one path: open a unit of work, let BoardMoves change the board,
 * notify listeners, then commit, so that what the listeners store belongs to the same transaction.
 * TakeFromStack and UnlockBox leave their moves to BoardMoves.
 */
#include "game/merge_screen/board_session.h"

#include "engine/core/container.h"
#include "engine/database/data_requester.h"
#include "game/economy/player_game.h"
#include "game/orders/order_sources.h"
#include "game/rewards/currency_helper.h"
#include "game/tasks/game_tasks.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"

namespace Game::MergeGames {
namespace {

// Uses the player's balances for the board's payments.
class PlayersStorage final : public BoardStorage {
  public:
    using BoardStorage::BoardStorage;

    bool HasMoney(CurrencyValue price) override {
        return Container::Get<ICurrencyHelper>()->IsEnough(price.Currency, price.Value);
    }

    // The action travels with the price, so the currency helper decides when it runs.
    void Pay(CurrencyValue price, const char* source, const std::function<bool()>& paidAction) override {
        Container::Get<ICurrencyHelper>()->Pay(price.Currency, price.Value, source, paidAction);
    }

  protected:
    void Earn(CurrencyValue earned, const char* source) override {
        Container::Get<ICurrencyHelper>()->ModifyCurrency(earned.Currency, earned.Value, source);
    }
};

// To be called in the unit of work that stores the action.
void CountForTasks(GameTasks::GameTaskType action) {
    Container::Get<GameTasks::IGameTasksManager>()->RegisterSimpleActivity(action);
}

// The board can't be played without its content.
std::shared_ptr<IMergeGameResourceManager> ReadResources() {
    auto resources = Container::Get<IMergeGameResourceManager>();
    if (!resources->PropsStorage()) throw std::runtime_error("The merge board has no content");
    return resources;
}

}  // namespace

// The members are built in the order of their declaration, and resources_ comes first because the
// others read from it. The companion is kept by reference and must outlive the session.
BoardSession::BoardSession(IMovesCompanion& companion)
    : resources_(ReadResources()),
      rows_(Container::Get<IDbAccess>()),
      board_(std::make_shared<Board>(resources_->Settings())),
      storage_(std::make_unique<PlayersStorage>(rows_, resources_->PropsStorage())),
      boxes_(resources_, [&companion](int level) { return companion.GetItemFromItemsBox(level); }) {
    if (board_->CellsCount() == 0) throw std::runtime_error("CreateUiElements. Cells count is zero");
    // The board is filled before the moves and the inventory are created on top of it.
    storage_->Fill(*board_);
    moves_ = std::make_unique<BoardMoves>(*board_, *storage_, boxes_, &companion);
    inventory_ = std::make_unique<InventoryMoves>(*board_, *storage_, *moves_, resources_->Inventory());
}

BoardSession::~BoardSession() = default;

BoardEvents BoardSession::Drop(int from, int to) {
    db::UnitOfWork work(DataRequesterLocal::Connection());
    BoardEvents events = moves_->Drop(from, to);
    const bool isMerge = std::ranges::find(events, BoardEvent::What::Merged, &BoardEvent::what) != events.end();
    if (isMerge) CountForTasks(GameTasks::GameTaskType::Merges);
    // Raised before the commit, so listeners see the move while their own writes can still join
    // it.
    OnMove.Raise(events);
    // A bubble is tried only after a stored merge. Its events are appended to those of the merge,
    // so the caller gets both in order.
    if (!work.Commit() || !isMerge) return events;
    const BoardEvents bubble = moves_->LeaveBubble(to, UnixNow());
    events.insert(events.end(), bubble.begin(), bubble.end());
    return events;
}

BoardEvents BoardSession::Activate(int cell, int64_t now) {
    db::UnitOfWork work(DataRequesterLocal::Connection());
    BoardEvents events = moves_->Activate(cell, now);
    OnMove.Raise(events);
    work.CommitOrRestart();
    return events;
}

BoardEvents BoardSession::UnlockBox(int cell, int64_t now) {
    // The inventory's unlock time is handed over because BoardMoves is given only the board's
    // cell, while the limit of one box covers both places.
    return moves_->UnlockBox(cell, now, resources_->Inventory().GetBoxUnlockTime(now));
}

BoardEvents BoardSession::TakeFromStack() {
    std::string key;
    // An unknown key is set aside and popped in one transaction, then the next one is tried. With
    // an unknown item above a known one, the first is set aside and the second goes to the board.
    while (rows_->TryGetTopItemFromStack(key, 0)) {
        if (BoardItemState::Load(board_->Settings(), key)) return moves_->TakeFromStack(key);
        LogError("The stack's item '{}' is unknown and was set aside", key);
        db::UnitOfWork work(DataRequesterLocal::Connection());
        rows_->SetAside(key);
        rows_->PopItemFromStack();
        // Without this exit, a failed commit would leave the same key on top and the loop could
        // repeat forever.
        if (!work.Commit()) break;
    }
    return {};
}

std::vector<int> BoardSession::FindItems(const BaseTask& order) const {
    std::vector<int> cells;
    for (const auto& needed : order.Items) {
        const auto found = std::ranges::find_if(*board_, [&](const BoardCell& cell) {
            return cell.Item.Key == needed->Key && BoardMoves::CanBeOrdered(cell) &&
                   std::ranges::find(cells, cell.Index) == cells.end();
        });
        if (found != board_->end()) cells.push_back(found->Index);
    }
    return cells;
}

BoardEvents BoardSession::FillOrder(const std::shared_ptr<BaseTask>& order) {
    const std::vector<int> cells = FindItems(*order);
    // The check for an empty list also turns away an order that has no items.
    if (cells.empty() || cells.size() < order->Items.size()) return {};
    db::UnitOfWork work(DataRequesterLocal::Connection());
    BoardEvents events = moves_->FillOrder(cells);
    if (order->Reward()) Container::Get<ICurrencyHelper>()->Reward(*order->Reward());
    // Listeners get the order before it is removed from its source.
    OnFillOrder.Raise(*order, events);
    CountForTasks(GameTasks::GameTaskType::Tasks);
    // Null for orders of other types, which never advance the day.
    const auto* story = dynamic_cast<const GameDaySubTask*>(order.get());
    const auto player = Container::Get<IPlayerGame>();
    if (story && story->IncGameDay) player->SetDayTask(player->DayTask() + 1);
    static_cast<OrderSources&>(*resources_->Orders()).RemoveActiveTask(order);
    // After a failed commit the caller gets the same empty result as for missing items.
    if (!work.Commit()) events.clear();
    return events;
}

// Items that are moving keep their mark, and count if they have it.
std::map<std::string, int> BoardSession::MarkTaskItems(const std::set<std::string>& keys) {
    std::map<std::string, int> counts;
    for (BoardCell& cell : *board_) {
        const bool canBeOrdered = BoardMoves::CanBeOrdered(cell);
        // The mark is set or cleared here, so items of keys that are no longer wanted lose it. For
        // keys {"a"} and two free-standing "a" beside a "b", the result is {"a": 2}; a key without
        // items is absent rather than 0.
        if (canBeOrdered) cell.Item.TaskMark = keys.contains(cell.Item.Key);
        if (cell.Item.TaskMark && (canBeOrdered || cell.HasAnimation)) counts[cell.Item.Key]++;
    }
    return counts;
}

}  // namespace Game::MergeGames
