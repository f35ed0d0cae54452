/*
 * Stores orders and the queue of windows. Daily and endless orders share the item table, with the
 * order's id as tag; finishing or removing one sets the tag to NULL, which marks the row as free
 * for AddAutoTasks(). Orders for the best item of a chain are found by item key instead and keep
 * their row when they end. Story orders and windows have tables of their own.
 */
#include "game/merge_board/items/db_rows.h"

// Orders and queued windows.
namespace Game::MergeGames {
namespace {

using namespace rows;
const VortaLog log = LogManager::GetLogger("DbAccess");

}  // namespace

bool IDbAccess::CompleteTask(MergeGameTask task) {
    // Completing an order twice changes nothing, since OR IGNORE skips the conflicting row.
    return Connection().ExecuteQuery(
        db::Query("INSERT OR IGNORE INTO merge_game_tasks(day, task) VALUES({0}, {1})", task.Day, task.Num));
}

std::map<int, std::set<int>> IDbAccess::ReadCompletedTasks() const {
    std::map<int, std::set<int>> tasks;
    OrThrow(Connection().Read("SELECT day, task FROM merge_game_tasks",
                              [&](const db::Row& row) { tasks[row.Int(0)].insert(row.Int(1)); }));
    return tasks;
}

bool IDbAccess::TryCheckIsGameDaySubTaskCompleted(int day, int num, bool& isCompleted) const {
    const auto found =
        Connection().Read<int>(db::Query("SELECT 1 FROM merge_game_tasks WHERE day={0} AND task={1}", day, num));
    // After a failed query this is false as well, so it means something only if the function
    // returns true.
    isCompleted = found && *found;
    return found.has_value();
}

bool IDbAccess::SetMaxLevelTaskActive(const std::string& itemKey, bool isActive) {
    db::UnitOfWork work(Connection());
    // An inactive order stays as a row with tag 0, which GetMaxLevelActiveTasks() filters out and
    // the next activation overwrites.
    WriteByKey(maxLevelOrders, itemKey, isActive ? 1 : 0);
    return work.Commit();
}

std::set<std::string> IDbAccess::GetMaxLevelActiveTasks() const {
    return ToSet(OrThrow(Connection().ReadColumn<std::string>(db::Query(
        "SELECT value FROM merge_game_items JOIN merge_game_items_keys USING(key_id) WHERE type={0} AND tag=1",
        maxLevelOrders))));
}

bool IDbAccess::AddAutoTasks(MergeEntityType kind, std::vector<StoredOrder>& tasks) {
    const int type = static_cast<int>(kind);
    // New ids follow the highest one in use: after 7 come 8 and 9. If no order is left, they start
    // at 1 again. Ids are thus unique among stored orders only, and one that was completed can
    // return.
    const auto last = Connection().Read<int>(db::Query("SELECT max(tag) FROM merge_game_items WHERE type={0}", type));
    const auto free = Connection().ReadColumn<int>(db::Query(
        "SELECT id FROM merge_game_items WHERE type={0} AND tag IS NULL ORDER BY id LIMIT {1}", type, tasks.size()));
    // Refuses an empty list and failed queries before any id in `tasks` is changed.
    if (tasks.empty() || !last || !free) return false;
    int id = last->value_or(0);
    db::UnitOfWork work(Connection());
    for (size_t i = 0; i < tasks.size(); i++) {
        // The id is set before the commit, so the ids in `tasks` are valid only if the function
        // returns true.
        tasks[i].Id = ++id;
        // Free rows are used up first. With three orders and one free row, the first order
        // replaces that row, and the others pass NULL as the id, so that the database creates new
        // rows for them.
        const db::Arg row = i < free->size() ? db::Arg((*free)[i]) : db::Arg();
        (void)Connection().Run(
            db::Query("INSERT OR REPLACE INTO merge_game_items(id, type, tag, data) "
                      "VALUES({0}, {1}, {2}, {3})",
                      row, type, id, tasks[i].Data));
    }
    return work.Commit();
}

std::vector<StoredOrder> IDbAccess::ReadAllAutoTasks(MergeEntityType kind) const {
    std::vector<StoredOrder> tasks;
    const auto add = [&](const db::Row& row) {
        StoredOrder task{row.Int(0), std::string(row.Text(1))};
        // Skips a bad row, so that one damaged order doesn't hide the rest. An id of 0 can't be
        // genuine, since AddAutoTasks() counts from 1.
        if (task.Id == 0 || task.Data.empty()) return log.Error("ReadAllAutoTasks. Incorrect data");
        tasks.push_back(std::move(task));
    };
    OrThrow(Connection().Read(
        db::Query("SELECT tag, data FROM merge_game_items WHERE type={0} AND tag IS NOT NULL ORDER BY tag",
                  static_cast<int>(kind)),
        add));
    return tasks;
}

bool IDbAccess::CompleteAutoTask(MergeEntityType kind, int id) {
    // Clearing the tag hides the order from ReadAllAutoTasks() and frees its row.
    return Connection().ExecuteQuery(db::Query(
        "UPDATE merge_game_items SET tag=NULL, data=NULL WHERE type={0} AND tag={1}", static_cast<int>(kind), id));
}

bool IDbAccess::CleanupAutoTasks(MergeEntityType kind) {
    return Connection().ExecuteQuery(db::Query(
        "UPDATE merge_game_items SET tag=NULL, key_id=NULL, data=NULL WHERE type={0}", static_cast<int>(kind)));
}

// --- Windows

bool IDbAccess::PushWindow(const MergeGameWindow& window, std::string& id) {
    // Cuts 32 random hex digits into groups of 8, 4, 4, 4 and 12; `dice` provides one value for
    // all of them. The number n is one above the highest in the queue, or 1 if it is empty, and
    // keeps the windows in the order they were added.
    const auto newId = Connection().Read<std::string>(
        db::Query("WITH dice(h) AS (SELECT lower(hex(randomblob(16)))) "
                  "INSERT INTO merge_game_windows(id, n, scene_name, win_name, model_type, model) SELECT "
                  "substr(h, 1, 8)||'-'||substr(h, 9, 4)||'-'||substr(h, 13, 4)||'-'||substr(h, 17, 4)||'-'||"
                  "substr(h, 21), (SELECT coalesce(max(n), 0)+1 FROM merge_game_windows), {0}, {1}, {2}, {3} FROM dice "
                  "RETURNING id",
                  OrNull(window.Scene), window.WinName, window.ModelType, window.Model));
    if (newId && *newId) id = **newId;
    return newId && *newId;
}

// Returns a damaged model as it is; whoever creates the window has to handle it.
std::vector<MergeGameWindow> IDbAccess::GetWindows() const {
    std::vector<MergeGameWindow> windows;
    // json_insert() fails on damaged JSON, hence the check. It adds "id" only where the model has
    // none and doesn't overwrite an existing one.
    OrThrow(
        Connection().Read("SELECT scene_name, win_name, model_type, "
                          "CASE WHEN json_valid(model) THEN json_insert(model, '$.id', id) ELSE model END "
                          "FROM merge_game_windows ORDER BY n",
                          [&](const db::Row& row) {
        windows.push_back(
            {std::string(row.Text(0)), std::string(row.Text(1)), std::string(row.Text(2)), std::string(row.Text(3))});
    }));
    return windows;
}

bool IDbAccess::RemoveWindow(const std::string& id) {
    return Connection().ExecuteQuery(db::Query("DELETE FROM merge_game_windows WHERE id={0}", id));
}

bool IDbAccess::RemoveIncorrectEndlessTasks() {
    // Looks only at the first reward item for the tournament. For damaged JSON, CASE gives NULL
    // and the order stays. A match such as {"r":{"_items":[]}} loses its tag, which frees the row
    // as CompleteAutoTask() does.
    return Connection().ExecuteQuery(
        db::Query("UPDATE merge_game_items SET tag=NULL, data=NULL WHERE type={0} AND tag IS NOT NULL "
                  "AND CASE WHEN json_valid(data) THEN json_extract(data, '$.r._items')='[]' "
                  "OR json_extract(data, '$.r._items[0].en')='event_endgame_tournament' END",
                  endlessOrders));
}

}  // namespace Game::MergeGames
