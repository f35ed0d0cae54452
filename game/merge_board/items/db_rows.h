// Rows of "merge_game_items", shared by all parts of db_access.h: their kinds, and how one is written.
#pragma once
#include "engine/database/data_requester.h"
#include "engine/logging/logger.h"
#include "game/merge_board/items/db_access.h"

namespace Game::MergeGames::rows {

// As the column "type" has them.
constexpr int board = static_cast<int>(MergeEntityType::MergeGameBoard);
constexpr int stack = static_cast<int>(MergeEntityType::MergeGameStack);
constexpr int flags = static_cast<int>(MergeEntityType::MergeGameItemVisibility);
constexpr int inventory = static_cast<int>(MergeEntityType::MergeGameInventory);
constexpr int maxLevelOrders = static_cast<int>(MergeEntityType::MaxLevelTasks);
constexpr int endlessOrders = static_cast<int>(MergeEntityType::EndlessTasks);
constexpr int aside = static_cast<int>(MergeEntityType::SetAside);

inline DeduzUrazod::SqliteConnection& Connection() { return DeduzUrazod::DataRequesterLocal::Connection(); }

template <class T>
T OrThrow(db::Result<T> result) {
    if (!result) throw std::runtime_error("The player's items can't be read: " + result.error().text);
    if constexpr (!std::is_void_v<T>) return *std::move(result);
}

inline std::set<std::string> ToSet(const std::vector<std::string>& texts) { return {texts.begin(), texts.end()}; }
inline db::Arg OrNull(const std::string& text) { return text.empty() ? db::Arg() : db::Arg(text); }

// These belong to the caller's unit of work, which knows when one fails.

void KnowKey(const std::string& itemKey);  // a new one gets its id
// Into the row that is found by its tag or by its item, and made where there is none.
void WriteByTag(int type, int tag, const MergeGameItem& item);
void WriteByKey(int type, const std::string& itemKey, int tag);

}  // namespace Game::MergeGames::rows
