// The database rows of tasks.
#pragma once
#include <string>
#include <vector>

namespace Game::GameTasks::GameTasksDbAccess {

struct EntryData {
    int DbId = 0;
    std::string Data;
};

int AddTask(const std::string& data);  // uses a free or a new row; returns its ID, or -1 on failure, which is logged
void UpdateTask(int id, const std::string& data);
void RemoveTask(int id);
std::vector<EntryData> GetAllTasks();  // newest first

void Describe();

}  // namespace Game::GameTasks::GameTasksDbAccess
