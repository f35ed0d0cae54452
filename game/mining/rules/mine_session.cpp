/*
 * Opens the mine of the event's current location and ties its moves to the database, the
 * currencies and the event. The constructor creates the board, lets Fill() load or create its
 * contents, and writes back the cells that differ from their rows, all in one unit of work.
 * MineMoves is created last, on the finished board. From then on its actions come back through
 * Storage, which stores what they changed and takes payments.
 */
#include "game/mining/rules/mine_session.h"

#include "engine/core/container.h"
#include "engine/database/after_commit.h"
#include "engine/database/data_requester.h"
#include "engine/logging/logger.h"
#include "game/analytics/player_activity.h"
#include "game/cloud_save/cloud_helper.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/mining/rules/board_repository.h"
#include "game/rewards/currency_helper.h"

namespace Game::MergeMiner {
namespace {

using MergeGames::ItemProperties;

const VortaLog log = LogManager::GetLogger("MergeMinerBoard");

SqliteConnection& Connection() { return DataRequesterLocal::Connection(); }

// Reports the player's progress, and schedules an upload of it.
void ReportProgress(const LocationBlocker& fog) {
    std::vector<GivenItems> items;
    for (const BoardItemCount& item : fog.UnlockItems) items.push_back({item.Level, item.Count});
    // Both services are optional and are skipped if they aren't registered.
    if (const auto inspector = Container::Find<IPlayerActivityInspector>()) inspector->ReportTaskComplete(items);
    if (const auto cloud = Container::Find<ICloudHelper>()) cloud->ScheduleUploadProgress(20);
}

}  // namespace

// Refers to the event without owning it. The session holds the event in a member declared before
// storage_, so the event outlives this object.
class MineSession::Storage final : public IMineStorage {
  public:
    explicit Storage(GameEvents::IGameEventMergeMinerInfo& event) : event_(event) {}

    bool IsOpen() override { return event_.IsOpen(); }
    void Store(const Board& board, const MineChange& change) override;
    bool Pay(CurrencyValue price, const char* what, const std::function<void()>& paidAction) override;
    void Write(const Board& board, std::span<const int> cells);

  private:
    GameEvents::IGameEventMergeMinerInfo& event_;
    std::shared_ptr<MergeGames::ItemsPropertiesStorage> known_ =
        Container::Get<MergeGames::IMergeGameResourceManager>()->PropsStorage();
};

void MineSession::Storage::Store(const Board& board, const MineChange& change) {
    // Cells, currency, keys and removed fog belong to one move and are therefore stored in one
    // unit of work.
    db::UnitOfWork work(Connection());
    Write(board, std::vector(change.cells.begin(), change.cells.end()));
    const auto& [currency, earned] = change.earned;
    if (earned > 0) Container::Get<ICurrencyHelper>()->ModifyCurrency(currency, earned, event_.AnalyticsId());
    if (change.keys > 0) event_.AddKeys(change.keys);
    if (change.blocker) {
        event_.RemoveBlocker(change.blocker->Key);
        // Left until after the commit, so that an area isn't reported as unlocked before its
        // removal is stored. The lambda holds its own pointer to the fog, since `change` belongs
        // to the caller.
        AfterCommit([this, fog = change.blocker] {
            event_.SendAreaUnlockedEvent(fog->Id);
            ReportProgress(*fog);
        });
    }
    if (!work.Commit()) log.Error("The mine can't be stored");
}

// Opens the shop if the player can't afford it.
bool MineSession::Storage::Pay(CurrencyValue price, const char* what, const std::function<void()>& paidAction) {
    const std::string source = *what ? event_.AnalyticsId() + what : "";
    return Container::Get<ICurrencyHelper>()->Pay(price.Currency, price.Value, source, [&] {
        // Stores the move as part of the payment: MineMoves passes an action that changes the
        // board and ends in Store().
        paidAction();
        return true;
    });
}

// Also records which items the player has found, has seen locked, or knows from what barriers and fog require.
void MineSession::Storage::Write(const Board& board, std::span<const int> cells) {
    for (const int index : cells) {
        const Cell& cell = board[index];
        // Empty cells are written too; otherwise the row would keep an item that has left the
        // cell.
        BoardRepository::Update({{cell.Item.Key, cell.Item.GetData()}, cell.DatabaseId});
        // Comes before the check below, so that the required item is recorded even if the barrier
        // itself is skipped there.
        if (cell.Item.IsBarrier())
            known_->SetItemProperties(cell.Item.Property->Barrier->UnlockItem.Key, ItemProperties::VisibleOnBoard);
        if (!cell.HasItem() || cell.Item.IsWall() || cell.IsBlocked) continue;
        known_->SetItemProperties(cell.Item.Key,
                                  cell.Item.Locked ? ItemProperties::VisibleOnBoard : ItemProperties::Found);
    }
    // Goes through the fog of the whole board, whichever cells are written. The items of inactive
    // fog aren't recorded yet.
    for (const Blocker& fog : board.Blockers()) {
        if (!fog.IsActive) continue;
        for (const BoardItemCount& item : fog.Info->UnlockItems) {
            known_->SetItemProperties(item.Key, ItemProperties::VisibleInTasks);
        }
    }
}

MineSession::MineSession(std::shared_ptr<GameEvents::IGameEventMergeMinerInfo> event)
    : event_(std::move(event)), level_(event_->Level()) {
    if (!level_->Location) throw std::runtime_error("The current place of the mine can't be read");
    board_ = std::make_unique<Board>(level_->Location);
    storage_ = std::make_unique<Storage>(*event_);
    db::UnitOfWork work(Connection());
    Fill();
    // Fill() puts the items of a new board in memory only, so their rows still differ and are
    // written here. The same happens to stored items that couldn't be loaded.
    storage_->Write(*board_, FindDifferences());
    if (!work.Commit()) throw std::runtime_error("The mine can't be stored");
    moves_ = std::make_unique<MineMoves>(*board_, Resources(), *storage_);
}

// Defined here because deleting storage_ needs the complete Storage class, which the header only
// declares.
MineSession::~MineSession() = default;

void MineSession::Fill() {
    std::vector<StoredCell> rows = BoardRepository::List();
    // No rows means a first visit. Any other wrong number, such as 60 rows for 63 cells, means
    // that they don't fit this location, and the board starts over.
    const bool isNew = std::ssize(rows) != board_->CellsCount();
    if (isNew) {
        if (!rows.empty()) {
            log.Error("Setup. Location \"{}\" has incorrect cells count. Reset location.", level_->LocationIndex);
            // The record of removed fog goes together with the board that it belonged to.
            event_->ClearRemovedBlockers();
        }
        BoardRepository::DeleteAll();
        rows.clear();
        for (int cell = 0; cell < board_->CellsCount(); cell++) {
            const auto row = BoardRepository::Create(cell);
            if (!row) throw std::runtime_error("The mine's board can't be created");
            rows.push_back(*row);
        }
        board_->FillFromMap(Resources());
    }
    std::vector<std::string> unknown;
    for (Cell& cell : *board_) {
        // Needs the rows in the order of the cells, as the loop above creates them.
        const StoredCell& row = rows[cell.Index];
        cell.DatabaseId = row.Id;
        // The id is set before this check, since empty cells and those of a new board need it for
        // later writes.
        if (isNew || row.Key.empty()) continue;
        if (!Resources().ValidateItem(row.Key)) unknown.push_back(row.Key);
        BoardItemModel item = BoardItemModel::Load(Resources(), board_->Location(), cell.Index, row.Key, row.Data);
        if (item.IsActive()) board_->Put(cell.Index, std::move(item));
    }
    if (!unknown.empty())
        log.Error("The following items keys is not found in balance: \n{}\n", fmt::join(unknown, ", "));
    // Fog that was removed earlier stays away. The keys that come back are stored as removed as
    // well. The fog has to be in place before UpdateBlockers() works out its state.
    for (const std::string& key : board_->CoverAll(event_->RemovedBlockers())) event_->RemoveBlocker(key);
    board_->UpdateBlockers();
}

std::vector<int> MineSession::FindDifferences() const {
    // Reads the rows afresh, so the comparison is with what is stored and not with what Fill()
    // once loaded.
    const std::vector<StoredCell> rows = BoardRepository::List();
    std::vector<int> different;
    for (const Cell& cell : *board_) {
        const StoredCell& row = rows.at(cell.Index);
        if (row.Key != cell.Item.Key || row.Data != cell.Item.GetData()) different.push_back(cell.Index);
    }
    return different;
}

}  // namespace Game::MergeMiner
