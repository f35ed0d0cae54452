// All sources of orders: the story, the last items of chains, daily orders and endless ones. Also decides when the
// endless mode begins.
#pragma once
#include <memory>
#include <vector>

#include "game/decor/decor_locations_manager.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/orders/auto_tasks.h"
#include "game/orders/game_day_tasks.h"
#include "game/orders/max_level_tasks.h"

namespace Game::MergeGames {

class OrderSources final : public Owner, public IOrderSources {
  public:
    // `resm` is the content service, which owns this object. The player, the gardens and the daily event must already
    // exist.
    explicit OrderSources(IMergeGameResourceManager& resm);
    ~OrderSources() override;

    const std::vector<std::shared_ptr<ITaskGenerator>>& Generators() const override { return generators_; }
    void AppendTasks(std::vector<std::shared_ptr<BaseTask>>& tasks) override;
    std::shared_ptr<IMergeGameTasksReader> Reader() const override { return reader_; }
    std::shared_ptr<TaskSettingsProvider> Settings() const override { return settings_; }
    Value Find(TaskType type) const override;

    // Removes an order from its source after it was filled and paid.
    void RemoveActiveTask(const std::shared_ptr<BaseTask>& task);
    void CheckMaxLevelTasks() { maxLevel_->CheckNewTasks(); }

  private:
    bool MustChangeMode() const;
    void CheckEndlessMode();
    void OnNewStory();  // the reader has dropped the old orders

    IMergeGameResourceManager& resm_;
    std::shared_ptr<IDecorLocationsManager> decor_;
    std::shared_ptr<TaskSettingsProvider> settings_;
    std::shared_ptr<MergeGameTasksReader> reader_;
    std::shared_ptr<GameDayTaskGenerator> story_;
    std::shared_ptr<MaxLevelTaskGenerator> maxLevel_;
    std::shared_ptr<EveryDayTaskGenerator> everyDay_;
    std::shared_ptr<EndlessTaskGenerator> endless_;
    std::vector<std::shared_ptr<ITaskGenerator>> generators_;
};

}  // namespace Game::MergeGames
