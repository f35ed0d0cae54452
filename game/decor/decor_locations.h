/*
 * Keeps the player's place in the decor: the gardens and trophy locations from the settings, the
 * index of the current garden and its completed stages. Stages are completed one by one until the
 * garden is finished, and NextLocation then moves on and empties the list. Past the last garden,
 * the trophy locations take over. RestoreStage is the paid way to complete a stage and works
 * through the interface.
 */
#pragma once
#include "game/decor/decor_locations_manager.h"
#include "platform/types/persisted_json.h"

namespace DeduzUrazod {
class AnalyticsEvent;
}

namespace Game {

class DecorLocationsManager final : public Owner, public IDecorLocationsManager {
  public:
    DecorLocationsManager();

    const std::vector<std::shared_ptr<DecorLocation>>& Locations() const override { return locations_; }
    const std::vector<std::shared_ptr<TrophyLocation>>& TrophyLocations() const override { return trophies_; }
    std::shared_ptr<BaseDecorLocation> GetLocationByIndex(int index) const override;
    std::vector<DeduzUrazod::ResourceLoadTask> GetDecorLocationResourcesForLoad(int index) override;
    int CurrentLocationIndex() const override { return index_; }
    std::shared_ptr<DecorLocation> CurrentLocation() const override;
    std::shared_ptr<TrophyLocation> CurrentTrophyLocation() const override;
    // The index moves one past the last garden when that is finished, so there is no current
    // garden from then on.
    bool AllDecorsCompletedFlag() const override { return index_ >= std::ssize(locations_); }

    const std::vector<int>& CompletedStages() const override { return stages_; }
    void CompleteStage(int index) override;
    bool IsCurrentLocationFinished() const override;
    void NextLocation() override;
    bool TryGetCurrentLocationStageGroupIndex(int& groupIndex, int& groupStartIndex) const override;
    int GetStagesToComplete(int& stageIndex) const override;
    bool CanPlayerGetEmitterBoxFromDecor() const override;

    int GetReceivedTrophyItems(const TrophyLocation& location) const override;
    int GetReceivedTrophyItemsShown(const TrophyLocation& location) const override;
    void TrophyItemShown(const TrophyLocation& location) override;

    static void Describe();

  private:
    // Both Create methods append to the lists and number the new location by their present sizes,
    // so the order of the calls matters.
    std::shared_ptr<DecorLocation> CreateDecorLocation(const std::string& resId, const std::shared_ptr<Reward>& reward);
    void CreateTrophyLocation(const std::string& resId, int itemsCount);
    void ReadSettings();
    void ReadStages();
    void CompleteEvent(DeduzUrazod::AnalyticsEvent& event) const;
    bool IsCompleted(int stage) const { return std::ranges::find(stages_, stage) != stages_.end(); }
    // Needs a current garden.
    std::vector<int> StagesByPrice(int first, int count) const;

    std::vector<std::shared_ptr<DecorLocation>> locations_;
    std::vector<std::shared_ptr<TrophyLocation>> trophies_;
    // Also a position in locations_, except when all gardens are completed.
    int index_ = 0;
    // Indexes into the current garden's Parts, without duplicates and in the order of completion.
    std::vector<int> stages_;
    PersistedJson<std::map<int, int>> shownTrophies_;  // counts by the location's index
};

// Takes the gold for a stage of the present garden and gives its experience; a finished garden gets its window. All of
// it is stored, or nothing. False when there is too little gold.
bool RestoreStage(int stage);

void DescribeDecor();

}  // namespace Game
