// Helpers for rows of the table "merge_game_items", shared by the .cpp files of db_access.h.
#pragma once
#include <set>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/database/data_requester.h"
#include "engine/logging/logger.h"
#include "game/merge_board/items/db_access.h"

namespace Game::MergeGames::rows {

// Row types as stored in the column "type".
constexpr int board = static_cast<int>(MergeEntityType::MergeGameBoard);
constexpr int stack = static_cast<int>(MergeEntityType::MergeGameStack);
constexpr int flags = static_cast<int>(MergeEntityType::MergeGameItemVisibility);
constexpr int inventory = static_cast<int>(MergeEntityType::MergeGameInventory);
constexpr int maxLevelOrders = static_cast<int>(MergeEntityType::MaxLevelTasks);
constexpr int endlessOrders = static_cast<int>(MergeEntityType::EndlessTasks);
constexpr int aside = static_cast<int>(MergeEntityType::SetAside);

inline SqliteConnection& Connection() { return DataRequesterLocal::Connection(); }

template <class T>
T OrThrow(db::Result<T> result) {
    if (!result) throw std::runtime_error("The player's items can't be read: " + result.error().text);
    if constexpr (!std::is_void_v<T>) return *std::move(result);
}

inline std::set<std::string> ToSet(const std::vector<std::string>& texts) { return {texts.begin(), texts.end()}; }
inline db::Arg OrNull(const std::string& text) { return text.empty() ? db::Arg() : db::Arg(text); }

// To be called within a unit of work: it can't be committed if one of these fails.

void AddItemKey(const std::string& itemKey);  // adds the key to the table of keys if it is new
// Write to the row with this tag or item, and create it if it doesn't exist.
void WriteByTag(int type, int tag, const MergeGameItem& item);
void WriteByKey(int type, const std::string& itemKey, int tag);

}  // namespace Game::MergeGames::rows
