// The gardens that the player restores one after the other, stage by stage, with gold from the orders; and the trophy
// locations that follow them. CompleteStage() neither takes the gold nor gives the experience: its caller does, in the
// same unit of work.
#pragma once
#include <algorithm>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/base/event.h"
#include "platform/types/persisted_json.h"

namespace DeduzUrazod {
class AnalyticsEvent;
class ResourceLoadTask;
}  // namespace DeduzUrazod
namespace pond::gfx {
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

    int Index = 0;      // trophy locations continue the numbers of the gardens
    std::string ResId;  // name of its template, pictures and texts
};

struct DecorLocation : BaseDecorLocation {
    std::shared_ptr<Game::Reward> Reward;                   // for the completed garden
    std::vector<std::shared_ptr<DecorLocationPart>> Parts;  // its stages
    std::vector<int> Groups;  // sizes of successive groups; the stages of a group can be restored in any order

    void AddPartSettings(int unlockGoldPrice, int xpPoints) {
        Parts.push_back(std::make_shared<DecorLocationPart>(unlockGoldPrice, xpPoints));
    }
    void AddGroupSettings(int count) { Groups.push_back(count); }
};

struct TrophyLocation : BaseDecorLocation {
    int ItemsCount = 0;  // number of trophies that it can hold
};

class IDecorLocationsManager {
  public:
    virtual ~IDecorLocationsManager() = default;
    virtual const std::vector<std::shared_ptr<DecorLocation>>& Locations() const = 0;
    virtual const std::vector<std::shared_ptr<TrophyLocation>>& TrophyLocations() const = 0;
    std::vector<std::shared_ptr<BaseDecorLocation>> AllLocations() const;  // gardens, then trophies
    // -1 is the current location. Returns null and logs an error if there is none.
    virtual std::shared_ptr<BaseDecorLocation> GetLocationByIndex(int index) const = 0;
    // Returns the task that loads its pictures. This service holds them until the task unloads them.
    virtual std::vector<ResourceLoadTask> GetDecorLocationResourcesForLoad(int index) = 0;
    virtual int CurrentLocationIndex() const = 0;
    virtual std::shared_ptr<DecorLocation> CurrentLocation() const = 0;         // null once all gardens are completed
    virtual std::shared_ptr<TrophyLocation> CurrentTrophyLocation() const = 0;  // null before that
    virtual bool AllDecorsCompletedFlag() const = 0;

    virtual const std::vector<int>& CompletedStages() const = 0;  // in the order in which they were restored
    virtual void CompleteStage(int index) = 0;
    virtual bool IsCurrentLocationFinished() const = 0;
    virtual void NextLocation() = 0;
    // Returns the first group with stages left to restore, and its first stage. Returns false if there is none.
    virtual bool TryGetCurrentLocationStageGroupIndex(int& groupIndex, int& groupStartIndex) const = 0;
    // Returns how many stages the player's gold pays for, and the one to restore first; -1 if there is none.
    virtual int GetStagesToComplete(int& stageIndex) const = 0;
    // Returns whether the player's gold finishes a garden whose reward starts the next day of the story.
    virtual bool CanPlayerGetEmitterBoxFromDecor() const = 0;

    virtual int GetReceivedTrophyItems(const TrophyLocation& location) const = 0;
    virtual int GetReceivedTrophyItemsShown(const TrophyLocation& location) const = 0;
    virtual void TrophyItemShown(const TrophyLocation& location) = 0;

    int RestoreStage = -1;  // stage that the main screen opens when it is next shown
    struct {
        std::string id;  // identifies what the picture shows
        std::shared_ptr<const gfx::Sprite> picture;
    } BlurBack;  // the blurred garden, for area_background.h

    Event<> OnStageCompleted;
    Event<> OnLocationChanged;
    Event<> OnLastDecorCompleted;  // raised before OnLocationChanged
    Event<> OnUpdateLocationView;  // the balance settings have changed
};

class DecorLocationsManager final : public Owner, public IDecorLocationsManager {
  public:
    DecorLocationsManager();

    const std::vector<std::shared_ptr<DecorLocation>>& Locations() const override { return locations_; }
    const std::vector<std::shared_ptr<TrophyLocation>>& TrophyLocations() const override { return trophies_; }
    std::shared_ptr<BaseDecorLocation> GetLocationByIndex(int index) const override;
    std::vector<ResourceLoadTask> GetDecorLocationResourcesForLoad(int index) override;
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
    void AddProgress(AnalyticsEvent& event) const;
    void CompleteEvent(AnalyticsEvent& event) const;
    bool IsCompleted(int stage) const { return std::ranges::find(stages_, stage) != stages_.end(); }
    std::vector<int> StagesByPrice(int first, int count) const;

    std::vector<std::shared_ptr<DecorLocation>> locations_;
    std::vector<std::shared_ptr<TrophyLocation>> trophies_;
    int index_ = 0;
    std::vector<int> stages_;
    PersistedJson<std::map<int, int>> shownTrophies_;  // numbers of trophies, by the location's index
};

// Takes the gold for a stage of the current garden and gives the experience. Queues a window if that finishes the
// garden. Stores everything or nothing. Returns false if there isn't enough gold.
bool RestoreStage(int stage);

}  // namespace Game
