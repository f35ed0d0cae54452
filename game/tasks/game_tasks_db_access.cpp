/*
 * Stores tasks as rows that consist of an ID and a text, using named queries. The functions keep
 * no state of their own; the ID from AddTask() is what later updates and removals need. Describe()
 * ties the columns to the fields of a row and offers the functions to scripts.
 */
#include "game/tasks/game_tasks_db_access.h"

#include "engine/database/data_access.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace Game::GameTasks::GameTasksDbAccess {

int AddTask(const std::string& data) {
    auto& connection = DataRequesterLocal::Connection();
    // Spans both the search for a free row and the write, so that they belong to the same commit.
    db::UnitOfWork work(connection);
    int id = 0;
    if (DataAccess::TryGetValue(QueriesHolder::GetQuery("GameTaskGetFreeId"), id)) {
        UpdateTask(id, data);
    } else {
        id = connection.Run(QueriesHolder::GetQuery("GameTaskAdd", data)) ? static_cast<int>(connection.LastId()) : -1;
    }
    // The commit comes first, even if the insert failed and left -1. Either failure leads to the
    // error below.
    if (work.Commit() && id >= 0) return id;
    LogError("GameTasksDbAccess: Database request error!");
    return -1;
}

void UpdateTask(int id, const std::string& data) {
    DataRequesterLocal::ExecuteQuery(QueriesHolder::GetQuery("GameTaskSetData", id, data));
}

void RemoveTask(int id) { DataRequesterLocal::ExecuteQuery(QueriesHolder::GetQuery("GameTaskRemove", id)); }

std::vector<EntryData> GetAllTasks() {
    const auto rows = DataRequesterLocal::ReadRows<EntryData>(QueriesHolder::GetQuery("GameTasksGetAll"));
    // If nothing could be read, the list is empty, just as for a table without tasks.
    return rows.value_or(std::vector<EntryData>());
}

void Describe() {
    Class<EntryData> row("DeduzUrazod.GameTasks.EntryData");
    row.field("DbId", &EntryData::DbId).column("id");
    row.field("Data", &EntryData::Data).column("data");

    struct Access {};
    Class<Access> c("DeduzUrazod.GameTasks.GameTasksDbAccess");
    c.staticMethod("AddTask", &AddTask);
    c.staticMethod("UpdateTask", &UpdateTask);
    c.staticMethod("RemoveTask", &RemoveTask);
    c.staticMethod("GetAllTasks", +[] { return Shared(GetAllTasks()); });
}

}  // namespace Game::GameTasks::GameTasksDbAccess
