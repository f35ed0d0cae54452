/*
 * Offers the orders of the story, day by day. Which ones are open is worked out anew on each
 * request from the completed orders in the database, the player's day and the records of the
 * reader. If none are open, CheckNoTasks() may attempt a repair, which moves the player to the
 * next day or gives an emitter box. The state in fix_ spans these calls: it prevents repeated
 * attempts and lets a repair be reported once orders are back.
 */
#include "game/orders/game_day_tasks.h"

#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "game/analytics/game_analytics.h"
#include "game/decor/decor_locations_manager.h"
#include "game/economy/player_game.h"
#include "game/merge_board/items/db_access.h"
#include "game/rewards/currency_helper.h"
#include "game/rewards/reward.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {
namespace {

const VortaLog log = LogManager::GetLogger("GameDayTaskGenerator");
constexpr const char* fixName = "no_gameday_tasks";
constexpr const char* emitterBox = "bM1";

std::shared_ptr<IPlayerGame> Player() { return Container::Get<IPlayerGame>(); }

void GiveEmitterBox() {
    Reward reward(fixName);
    reward.AddMergeGameItem(emitterBox, 1);
    Container::Get<ICurrencyHelper>()->Reward(reward);
}

}  // namespace

GameDayTaskGenerator::GameDayTaskGenerator(std::shared_ptr<IMergeGameTasksReader> reader) : reader_(std::move(reader)) {
    Player()->OnDayTaskChanged.Add(*this, &GameDayTaskGenerator::OnDayTaskChanged);
    hasTasks_ = !OpenTasks().empty();
    // A repair can start right here. Its effect on the orders is seen at the next AppendTasks(),
    // and no event is raised.
    if (!hasTasks_) CheckNoTasks(0);
}

void GameDayTaskGenerator::Destroy() {
    // Uses Find, as the player service may be gone by then.
    if (const auto player = Container::Find<IPlayerGame>())
        player->OnDayTaskChanged.Remove(*this, &GameDayTaskGenerator::OnDayTaskChanged);
}

void GameDayTaskGenerator::OnDayTaskChanged() { OnTasksChanged.Raise(this); }

// True while a day follows the current one: with 50 days, day 48 gives true, and day 49, the last,
// gives false.
bool GameDayTaskGenerator::HasGameDays() { return Player()->DayTask() + 1 < GetMaxDay(); }

void GameDayTaskGenerator::AppendTasks(std::vector<std::shared_ptr<BaseTask>>& tasks) {
    auto open = OpenTasks();
    // Called for a nonzero count as well, since that is how a successful repair gets noticed.
    CheckNoTasks(open.size());
    if (open.empty()) open = OpenTasks();  // the repair may have opened some
    tasks.insert(tasks.end(), open.begin(), open.end());
    hasTasks_ = !open.empty();
    // Raised at each request that finds nothing, not just at the first.
    if (!hasTasks_) NoTasksEvent.Raise();
}

void GameDayTaskGenerator::RemoveActiveTask(const GameDaySubTask& task) {
    const int day = task.DayIndex, num = task.NumIndex;
    Container::Get<IDbAccess>()->CompleteTask({day, num});
    // The cached order is dropped after its completion was recorded. This method raises no event
    // itself.
    reader_->RemoveGameDaySubTaskCache(day, num);
}

// --- Open orders

std::vector<std::shared_ptr<GameDaySubTask>> GameDayTaskGenerator::OpenTasks() {
    const Completed completed = Container::Get<IDbAccess>()->ReadCompletedTasks();
    std::vector<std::shared_ptr<GameDaySubTask>> tasks;
    const int last = LastDayToShow(completed);
    // Starts at day 0, because earlier days may still have open orders that weren't required to
    // move on.
    for (int day = 0; day <= last; day++) {
        const auto done = completed.find(day);
        AppendDay(day, done == completed.end() ? std::set<int>() : done->second, tasks);
    }
    return tasks;
}

// An order that can't be read still counts as open.
void GameDayTaskGenerator::AppendDay(int day, const std::set<int>& completed,
                                     std::vector<std::shared_ptr<GameDaySubTask>>& tasks) {
    const auto record = reader_->ReadGameDayTask(day);
    if (!record) return;
    // The number of completed orders determines how many may be open at once. With 5 orders, 0 and
    // 2 completed and 2 slots, orders 1 and 3 are offered.
    int slots = record->ViewPort(static_cast<int>(completed.size()));
    for (int i = 0; i < record->TasksCount && slots > 0; i++) {
        if (completed.contains(i)) continue;
        slots--;
        if (auto task = reader_->ReadGameDaySubTask(day, i)) tasks.push_back(std::move(task));
    }
}

// Returns the first day with a required order that isn't filled yet, but never a day that the player hasn't reached.
int GameDayTaskGenerator::LastDayToShow(const Completed& completed) {
    const int days = GetMaxDay();
    // Days count from 0. With 50 days, a player at day 10 gets 10, and one at day 60 gets 49. If
    // there are no days, the limit doesn't drop below the number of days itself.
    const int last = std::min(days > 0 ? days - 1 : days, Player()->DayTask());
    for (int day = 0; day <= last; day++) {
        const auto record = reader_->ReadGameDayTask(day);
        // A gap in the records ends the story at the day before it, or at day 0.
        if (!record) return std::max(day - 1, 0);
        const auto done = completed.find(day);
        // The flag is checked first, so that the orders of a day without required ones needn't be
        // read.
        if (record->HasRequiredTasks &&
            HasRequiredTask(day, record->TasksCount, done == completed.end() ? std::set<int>() : done->second)) {
            return day;
        }
    }
    // No required order is left, so all days up to the limit are shown. A negative limit becomes
    // day 0.
    return std::max(last, 0);
}

// An order that can't be read doesn't stop the story.
bool GameDayTaskGenerator::HasRequiredTask(int day, int count, const std::set<int>& completed) {
    for (int i = 0; i < count; i++) {
        if (completed.contains(i)) continue;
        const auto task = reader_->ReadGameDaySubTask(day, i);
        if (task && task->Required) return true;
    }
    return false;
}

// --- Repairing a story without orders

void GameDayTaskGenerator::CheckNoTasks(size_t count) {
    if (count > 0) {
        // Orders are back after a repair: report it once and allow another one later. A repair
        // that didn't help is never reported.
        if (fix_ != Fix::Applied) return;
        Container::Get<IGameAnalyticsManager>()->SendFixEvent(fixName);
        fix_ = Fix::None;
        return;
    }
    // Only the state None permits an attempt. If a repair was applied and there are still no
    // orders at the next call, this is skipped and the state ends up as Finished.
    if (fix_ == Fix::None && HasGameDays() && TryFix()) return;
    if (fix_ == Fix::Finished) return;
    // Running out of orders is an error only while there are days left; at the end of the story it
    // is expected.
    if (HasGameDays()) log.Error("GameDayTaskGenerator. No tasks.");
    fix_ = Fix::Finished;
}

bool GameDayTaskGenerator::TryFix() {
    const auto decor = Container::Get<IDecorLocationsManager>();
    const auto player = Player();
    // The player can still get a box from the decor, so nothing is given, and the search for a
    // repair ends here.
    if (decor->CurrentLocation() && decor->CanPlayerGetEmitterBoxFromDecor()) {
        fix_ = Fix::Finished;
        return true;
    }
    // Saved games from an earlier version of the story may have filled this order without getting its suitcase.
    constexpr int lostBoxDay = 43, lostOrderDay = 71, lostOrder = 29;
    const int day = player->DayTask();
    const bool isBoxOpened = day == player->BoxDayTask();
    if (!isBoxOpened) {
        // If the box day differs from the player's day, just one case is repaired: box day 43 with
        // order 29 of day 71 completed. The database is read only when the day matches.
        if (player->BoxDayTask() != lostBoxDay) return false;
        const Completed completed = Container::Get<IDbAccess>()->ReadCompletedTasks();
        const auto done = completed.find(lostOrderDay);
        if (done == completed.end() || !done->second.contains(lostOrder)) return false;
    }
    // Set before the calls below: should they lead back to AppendTasks(), no second repair starts.
    fix_ = Fix::Applied;
    // With the player's day and the box day both 12, and no emitters listed for day 13, the player
    // moves on to day 13. Otherwise a box is given.
    if (isBoxOpened && reader_->ReadGameDayTaskEmitters(day + 1).empty())
        player->SetDayTask(day + 1);
    else
        GiveEmitterBox();
    return true;
}

void GameDayTaskGenerator::Describe() {
    Class<GameDayTaskGenerator> c("Game.MergeGames.MergeGame.GameDayTaskGenerator");
    c.bases<ITaskGenerator>();
    c.property("HasTasks", &GameDayTaskGenerator::HasTasks);
    c.field("NoTasksEvent", &GameDayTaskGenerator::NoTasksEvent);
    c.method("GetMaxDay", &GameDayTaskGenerator::GetMaxDay);
    c.method("HasGameDays", &GameDayTaskGenerator::HasGameDays);
    c.method("RemoveActiveTask", &GameDayTaskGenerator::RemoveActiveTask);
    c.method("SetNoTaskFixState", +[](GameDayTaskGenerator& self, int state) {
        // Scripts pass a plain number, which is forced into the range 0 to 2: 7 becomes 2, and -1
        // becomes 0.
        self.SetNoTaskFixState(static_cast<Fix>(std::clamp(state, 0, 2)));
    });
}

}  // namespace Game::MergeGames
