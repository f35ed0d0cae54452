// The gardens that the player restores one after the other, stage by stage, with the gold that the orders pay; and the
// house of trophies that comes after them. Whoever restores a stage takes the gold and gives the experience, in one unit
// of work with CompleteStage.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "platform/base/event.h"
#include "platform/types/persisted_json.h"

namespace DeduzUrazod {
class AnalyticsEvent;
class ResourceLoadTask;
}  // namespace DeduzUrazod
namespace gfx {
struct Sprite;
}

namespace Game {

class Reward;

struct DecorLocationPart {
    int UnlockGoldPrice = 0;
    int UnlockRewardXp = 0;
};

struct BaseDecorLocation {
    virtual ~BaseDecorLocation() = default;

    int Index = 0;      // those of trophies go on after the gardens'
    std::string ResId;  // the name of its template, pictures and texts
};

struct DecorLocation : BaseDecorLocation {
    std::shared_ptr<Game::Reward> Reward;                   // for the whole garden
    std::vector<std::shared_ptr<DecorLocationPart>> Parts;  // its stages
    std::vector<int> Groups;  // how many stages can be restored in any order, before the next ones come

    void AddPartSettings(int unlockGoldPrice, int xpPoints) {
        Parts.push_back(std::make_shared<DecorLocationPart>(unlockGoldPrice, xpPoints));
    }
    void AddGroupSettings(int count) { Groups.push_back(count); }
};

struct TrophyLocation : BaseDecorLocation {
    int ItemsCount = 0;  // trophies that it has room for
};

class IDecorLocationsManager {
  public:
    virtual ~IDecorLocationsManager() = default;
    virtual const std::vector<std::shared_ptr<DecorLocation>>& Locations() const = 0;
    virtual const std::vector<std::shared_ptr<TrophyLocation>>& TrophyLocations() const = 0;
    std::vector<std::shared_ptr<BaseDecorLocation>> AllLocations() const;  // gardens, then trophies
    // -1: the one of now. Null with an error line when there is none.
    virtual std::shared_ptr<BaseDecorLocation> GetLocationByIndex(int index) const = 0;
    // The pictures that it needs; this service holds them until the task unloads them.
    virtual std::vector<DeduzUrazod::ResourceLoadTask> GetDecorLocationResourcesForLoad(int index) = 0;
    virtual int CurrentLocationIndex() const = 0;
    virtual std::shared_ptr<DecorLocation> CurrentLocation() const = 0;         // null when all gardens are done
    virtual std::shared_ptr<TrophyLocation> CurrentTrophyLocation() const = 0;  // null before
    virtual bool AllDecorsCompletedFlag() const = 0;

    virtual const std::vector<int>& CompletedStages() const = 0;  // in the order in which they were restored
    virtual void CompleteStage(int index) = 0;
    virtual bool IsCurrentLocationFinished() const = 0;
    virtual void NextLocation() = 0;
    // The group that is being restored, and its first stage. False when nothing is left.
    virtual bool TryGetCurrentLocationStageGroupIndex(int& groupIndex, int& groupStartIndex) const = 0;
    // The number of stages that the gold pays for, and the cheapest of them; -1 when there is none.
    virtual int GetStagesToComplete(int& stageIndex) const = 0;
    // Whether the gold finishes a garden whose reward brings the story's next day.
    virtual bool CanPlayerGetEmitterBoxFromDecor() const = 0;

    virtual int GetReceivedTrophyItems(const TrophyLocation& location) const = 0;
    virtual int GetReceivedTrophyItemsShown(const TrophyLocation& location) const = 0;
    virtual void TrophyItemShown(const TrophyLocation& location) = 0;

    int RestoreStage = -1;  // that the main screen opens when it comes next
    struct {
        std::string of;  // what is to be seen in it
        std::shared_ptr<const gfx::Sprite> picture;
    } BlurBack;  // the garden out of focus: area_background.h

    Event<> OnStageCompleted;
    Event<> OnLocationChanged;
    Event<> OnLastDecorCompleted;  // before OnLocationChanged
    Event<> OnUpdateLocationView;  // the balance has changed
};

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
    std::shared_ptr<DecorLocation> CreateDecorLocation(const std::string& resId, const std::shared_ptr<Reward>& reward);
    void CreateTrophyLocation(const std::string& resId, int itemsCount);
    void ReadSettings();
    void ReadStages();
    void AddProgress(DeduzUrazod::AnalyticsEvent& event) const;
    void CompleteEvent(DeduzUrazod::AnalyticsEvent& event) const;
    bool IsCompleted(int stage) const { return std::ranges::find(stages_, stage) != stages_.end(); }
    std::vector<int> StagesByPrice(int first, int count) const;

    std::vector<std::shared_ptr<DecorLocation>> locations_;
    std::vector<std::shared_ptr<TrophyLocation>> trophies_;
    int index_ = 0;
    std::vector<int> stages_;
    PersistedJson<std::map<int, int>> shownTrophies_;  // counts by the location's index
};

// Takes the gold for a stage of the present garden and gives its experience; a finished garden gets its window. All of
// it is stored, or nothing. False when there is too little gold.
bool RestoreStage(int stage);

}  // namespace Game
