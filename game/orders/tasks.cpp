/*
 * Builds orders from constructor arguments or from JSON, and registers their types for scripts. In
 * JSON, an order's items are only keys: BeforeJson copies them out of Items, and AfterJson turns
 * them back into items through AddItem. The base constructor with arguments also ends in
 * AfterJson, which works out whether the reward contains a board item.
 */
#include "game/orders/tasks.h"

#include "engine/core/container.h"
#include "game/rewards/reward.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {

// keys_ is still empty here, so AfterJson leaves Items alone and only sets rewardHasItem_. It
// needs reward_, which the initialiser list has set by then.
BaseTask::BaseTask(std::string charName, std::shared_ptr<Game::Reward> reward, int piggyBankReward)
    : CharName(std::move(charName)), PiggyBankReward(piggyBankReward), reward_(std::move(reward)) {
    AfterJson();
}

void BaseTask::AddItem(const std::string& itemKey, const IMergeGameBaseResourceManager& resm) {
    if (auto item = BoardItem::TryCreate(itemKey, resm)) Items.push_back(std::make_shared<BoardItem>(std::move(*item)));
}

std::string BaseTask::ToString() const {
    std::string text;
    for (const auto& item : Items) text += (text.empty() ? "" : ",") + item->Key;
    return text;
}

// Cleared first, so that keys left over from an earlier save aren't written a second time.
void BaseTask::BeforeJson() {
    keys_.clear();
    for (const auto& item : Items) keys_.push_back(item->Key);
}

void BaseTask::AfterJson() {
    // Without keys, the present Items stay and the container isn't asked for the resource manager.
    if (!keys_.empty()) {
        const auto resm = Container::Get<IMergeGameBaseResourceManager>();
        Items.clear();
        // The exchange empties keys_ before the first item is added. Unknown keys are dropped, so
        // Items can end up shorter than the stored list.
        for (const std::string& key : std::exchange(keys_, {})) AddItem(key, *resm);
    }
    // Worked out only here; a missing reward gives false.
    rewardHasItem_ = reward_ && !reward_->GetFilteredItems<RewardItemMergeGameItem>().empty();
}

GameDaySubTask::GameDaySubTask(std::string charName, int day, int num, bool required, bool incGameDay,
                               std::shared_ptr<Game::Reward> reward, int piggyBankReward)
    : BaseTask(std::move(charName), std::move(reward), piggyBankReward),
      DayIndex(day),
      NumIndex(num),
      Required(required),
      IncGameDay(incGameDay) {}

// With ViewPorts {2, 3, 5}, 0 completed orders give 2, and both 2 and 7 give 5. The first test
// must stay in front: a negative number would become a huge size_t and select the last entry, and
// an empty list has no last entry.
int GameDayTask::ViewPort(int completed) const {
    if (completed < 0 || ViewPorts.empty()) return 1;
    return ViewPorts[std::min<size_t>(completed, ViewPorts.size() - 1)];
}

MaxLevelTask::MaxLevelTask(std::string charName, std::shared_ptr<Game::Reward> reward, int piggyBankReward,
                           std::string itemKey, int count, const IMergeGameBaseResourceManager& resm)
    : BaseTask(std::move(charName), std::move(reward), piggyBankReward), Key(std::move(itemKey)), ItemsCount(count) {
    // If the key is unknown, Items stays empty, while Key and ItemsCount still hold what was
    // passed.
    AddItem(Key, resm);
    if (!Items.empty()) Items.assign(std::max(count, 0), Items[0]);
}

void BaseTask::Describe() {
    Class<BaseTask> task("Game.MergeGames.MergeGame.BaseTask");
    task.property("Type", &BaseTask::Type);
    task.property("CharName", &BaseTask::CharName);
    task.property("Items", &BaseTask::Items);
    task.property("Reward", &BaseTask::Reward);
    task.property("RewardHasMergeGameItem", &BaseTask::RewardHasMergeGameItem);
    task.property("PiggyBankReward", &BaseTask::PiggyBankReward);
    task.method("AddItem", &BaseTask::AddItem);
    task.method("ToString", &BaseTask::ToString);
    // The list of keys is stored in place of Items, which is why the two hooks below are needed.
    // rewardHasItem_ has no entry, as AfterJson derives it from the reward.
    task.field("i", &BaseTask::keys_).hidden().json("i");
    task.field("c", &BaseTask::CharName).hidden().json("c");
    task.field("r", &BaseTask::reward_).hidden().json("r");
    task.field("p", &BaseTask::PiggyBankReward).hidden().json("p");
    task.beforeJson<&BaseTask::BeforeJson>();
    task.afterJson<&BaseTask::AfterJson>();

    Class<GameDayTask> day("Game.MergeGames.MergeGame.GameDayTask");
    day.constructor<int, bool>();
    day.property("ViewPorts", &GameDayTask::ViewPorts);
    day.property("TasksCount", &GameDayTask::TasksCount);
    day.property("HasRequiredTasks", &GameDayTask::HasRequiredTasks);
    day.method("AddViewPort", &GameDayTask::AddViewPort);

    Class<GameDaySubTask> story("Game.MergeGames.MergeGame.GameDaySubTask");
    story.bases<BaseTask>();
    story.constructor<std::string, int, int, bool, bool, std::shared_ptr<Game::Reward>, int>().optional();
    story.property("DayIndex", &GameDaySubTask::DayIndex);
    story.property("NumIndex", &GameDaySubTask::NumIndex);
    story.property("Required", &GameDaySubTask::Required);
    story.property("IncGameDay", &GameDaySubTask::IncGameDay);

    Class<MaxLevelTask> best("Game.MergeGames.MergeGame.MaxLevelTask");
    best.bases<BaseTask>();
    best.constructor<std::string, std::shared_ptr<Game::Reward>, int, std::string, int,
                     const IMergeGameBaseResourceManager&>()
        .optional();
    best.property("Key", &MaxLevelTask::Key);
    best.property("ItemsCount", &MaxLevelTask::ItemsCount);

    // Has no constructor entry because the class is abstract: only the daily and endless orders
    // define Type().
    Class<AutoBaseTask> stored("Game.MergeGames.MergeGame.AutoBaseTask");
    stored.bases<BaseTask>();
    stored.property("Id", &AutoBaseTask::Id);
    Class<EveryDayTask> daily("Game.MergeGames.MergeGame.EveryDayTask");
    daily.bases<AutoBaseTask>();
    daily.constructor<std::string, std::shared_ptr<Game::Reward>, int>().optional();
    Class<EndlessTask> endless("Game.MergeGames.MergeGame.EndlessTask");
    endless.bases<AutoBaseTask>();
    endless.constructor<std::string, std::shared_ptr<Game::Reward>, int>().optional();
}

}  // namespace Game::MergeGames
