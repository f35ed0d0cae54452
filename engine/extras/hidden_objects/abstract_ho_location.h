// The rules of a scene in which the player searches for hidden objects: which objects are shown this time, which of
// them are to be found, and what a tap does. Derived classes provide the list that the player reads, and the hints.
//
// A search begins each time the player enters the scene. The scene's script may define these functions:
//   extern_OnPreprocessSearchList()         may call IncludeToSearchList and ExcludeFromSearchList
//   extern_GetAmountOfItemsToFind() -> int  below 0: all shown objects
//   extern_GetRandomItems(there, foundBefore, count) -> names
//   extern_IsItemMovable(item) -> whether a drag picks it up too
//   extern_OnPickItem(item), extern_StartItemFoundAnim(item)    the latter calls CompleteItemFoundAnim at its end
//   extern_OnBadClick(), extern_OnPenaltyForBadClicks()         the latter after four bad clicks within five seconds
//   extern_SearchComplete(), extern_AllObjectsFound()           at the last found object; after the list has shown it
//   extern_ModifyHintObject(id or nil) -> id or nil
#pragma once
#include <cstddef>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/multiple_events_handler.h"
#include "engine/extras/hidden_objects/hidden_object.h"
#include "engine/scenes/items/clipping.h"
#include "engine/scenes/location_scene.h"
#include "platform/base/texts.h"

namespace DeduzUrazod {

// An entry of the list that the player reads.
struct ITask {
    virtual ~ITask() = default;
    virtual void SetMarked(Action<> done) = 0;  // the object was found; calls `done` after the animation
    virtual bool IsMarked() const = 0;
    virtual void ResetToDefault() = 0;
};

struct IHintsManager {
    virtual ~IHintsManager() = default;
    virtual bool IsHinted(int itemId) const = 0;
    virtual void CreateHintAnimation(SceneItemAbstract& item) = 0;
    virtual void CancelHintAnimation(SceneItemAbstract& item) = 0;
};

class AbstractHoLocation : public LocationScene, public IHoLocation {
  public:
    using Names = std::vector<std::string>;
    using Members = std::vector<const HiddenObjectBase*>;
    using HiddenObjects = std::vector<std::shared_ptr<HiddenObjectBase>>;

    // `hoItemName` is what the player is asked to find: a single object, or a group with several members.
    std::shared_ptr<HiddenObjectBase> GetHiddenObject(const std::string& itemName) const;  // null if missing, logged
    std::shared_ptr<HiddenObjectBase> GetHiddenObject(int itemId) const;
    std::optional<HiddenObjects> GetGroup(const std::string& groupName) const;  // nullopt for a single object
    const Members* GetMembers(const std::string& hoItemName) const;             // null if missing, logged
    float GetHoItemDifficulty(const std::string& hoItemName) const;
    bool IsHoItemActive(const std::string& hoItemName) const;  // all its members are shown

    // --- The search
    void IncludeToSearchList(const std::string& hoItemName, bool isHigh);
    void ExcludeFromSearchList(const std::string& hoItemName);
    const Names& ItemsToFind() const { return itemsToFind_; }
    int ItemsToFindTotal() const { return static_cast<int>(itemsToFind_.size()); }
    int ItemsFound() const { return itemsFound_; }
    bool IsSearchCompleted() const { return isComplete_; }
    bool IsObjectToFind(int itemId) const override { return listed_.contains(itemId); }
    // Stores that the objects of this search were found, also for later sessions.
    void SerializeFoundItems();
    void ClearFoundItems();

    std::vector<int> CurSearchListKeys() const;  // ids of the listed objects that aren't found yet

    // These do nothing for an item that isn't to be found.
    virtual void PickItem(ISceneItem& item);
    virtual void MarkItemAsFound(ISceneItem& item);  // without a sound, and without extern_OnPickItem
    void MarkItemAsFound(const std::string& itemName);
    virtual void MarkTaskCompleted(ISceneItem& item);  // only in the list
    void MarkTaskCompleted(const std::string& itemName);
    virtual void CompleteItemFoundAnim(ISceneItem& item, bool forced);
    // Points at some of the objects to be found; if `count` is below 1, at the configured number. If they aren't
    // visible, the camera moves there first. Returns false if there are none, and while the camera is moving.
    virtual bool ShowHint(int count);
    static void Describe();

  protected:
    using HintedItems = std::vector<Ref<SceneItemAbstract>>;

    virtual int TaskListSize() const = 0;
    virtual int TaskListLimit() const { return TaskListSize(); }  // the most objects listed at once; each needs a task
    virtual ITask& GetTask(int index) = 0;
    virtual void SetTaskActive(int index, bool isActive) = 0;
    virtual void SetTaskData(int index, const std::string& hoItemName, int left) = 0;  // `left`: 0 for single ones
    virtual IHintsManager& HintsManager() = 0;
    // Called for each hidden object when the scene is initialised. A game may return a class of its own.
    virtual std::shared_ptr<HiddenObjectBase> MakeHiddenObject(SceneItemAbstract& item, const IHOSettings& settings);
    virtual int GetAmountOfItemsToFind() const { return -1; }
    virtual Names GetRandomItems(const Names& there, const Names& foundBefore, int count) const;
    // For objects with several possible places: the number of the places to use, such as 2 for "snail_2". -1: random.
    virtual int GetSpecifiedSetIndex() const { return -1; }
    virtual Rect VisibleArea() const;  // the part of the world that the player can see
    bool IsSceneDragEnabled() const override { return !movingByHint_ && LocationScene::IsSceneDragEnabled(); }

    // Returns the text for an entry. While one object is left, that is the text "butterflies_1", if the scene has it.
    std::string GetLocalizedName(const std::string& key, int left) const;

    virtual void StartItemFoundAnim(SceneItemAbstract& item);  // calls the script; without its function, hides the item
    virtual void PlayItemFoundSound() {}
    virtual void PlayShowHintSound() {}
    virtual void AfterClickItem(bool isGood);

    // --- Steps of a search, which derived classes may replace or extend
    virtual void HideUnusedItems();                     // hides what the player couldn't see
    virtual void OnPreprocessSearchList();              // calls the script
    virtual void ProcessingSets(int specifiedIndex);    // shows one member of each set
    virtual void HidePoorItems(const Members& chosen);  // hides members that others cover
    virtual int ChooseAmountOfItemsToFind();            // calls the script, or else GetAmountOfItemsToFind()
    virtual Names ChooseRandomItems(const Names& there, const Names& foundBefore, int count);  // likewise
    virtual void AddToSearchList(const std::string& hoItemName, int taskIndex);
    virtual void OnAddToSearchList(const std::string& hoItemName, int taskIndex) {}
    virtual void OnTaskCompleteAnimFinish(int taskIndex);  // lists the next object there
    virtual void SearchComplete();                         // the last object was found
    virtual void AllTasksMarked();                         // the list has shown all objects found so far
    virtual void AllObjectsFound();                        // the list has shown the last one

    // The visible part of an object, for the steps above. Null if it has no polygon.
    struct CutObjPolygon {
        Rect rect;
        Clipping::Paths paths;
        size_t order;  // greater for objects that are drawn later
    };
    const CutObjPolygon* ShapeOf(const HiddenObjectBase& one) const;

    // --- Steps of a tap. "Random" clicks hit nothing that is to be found.
    virtual bool IsItemMovable(const Ref<SceneItemAbstract>& item);  // whether a drag picks it up too
    virtual void SuccessClickChecker() {}
    virtual void SuccessClickReset() {}
    virtual void RandomClickChecker();  // notifies the script of `badClicksInPeriod` within `badClicksTime` seconds
    virtual void RandomClickReset() { badClicks_.clear(); }
    size_t badClicksInPeriod = 4;
    double badClicksTime = 5;

    // --- Steps of a hint, with ids of items
    virtual std::vector<int> CreateItemsAvailableForHintList();
    // Removes a random id from `available` and returns it, or what the script chooses instead. May return nullopt.
    virtual std::optional<int> GetItemForHint(std::vector<int>& available, const std::vector<int>& chosen);
    virtual std::optional<int> ModifyHintObject(std::optional<int> itemId);  // calls the script
    virtual void CreateHints(const HintedItems& items);
    virtual void OnHintPositioningMove() {}   // in each frame in which the camera moves there
    virtual void OnHintPositioningScale() {}  // or zooms out

    void OnInit() override;
    void CallScriptHook(std::string_view function) override;
    void OnClick(Ref<SceneItemAbstract> item) override;
    void OnClickItem(Ref<SceneItemAbstract> item) override { TryClickItem(item); }
    void OnDragBegin(Ref<SceneItemAbstract> item) override;
    void OnDragEnd(Ref<SceneItemAbstract> item) override;

  private:
    struct HOItemTask {
        std::string hoItemName;
        int index = 0;
        int left = 0;
    };
    using ByName = std::map<std::string, Members, LessIgnoringCase>;

    void Gather();
    void BeginSearch();
    Names ChooseItems();
    void ShowFirstTasks();
    bool TryClickItem(Ref<SceneItemAbstract> item);  // returns whether it had an effect
    // --- Choice of the objects to show: ho_placements.cpp
    void CalcCutPolygons();
    Vector2 LargestView() const;
    bool KeepPlaces(const std::vector<Members>& sets, int number);
    Members ChoosePlaces(std::vector<Members> sets);
    const HiddenObjectBase* MostVisible(const Members& set, const Members& chosen) const;

    // --- Hints: ho_hints.cpp
    HintedItems ChooseHints(int count);
    void GoToHints(const HintedItems& items);
    void ZoomOutToHints(const HintedItems& items, Vector2 target);
    void MoveToHints(const HintedItems& items, Vector2 target);
    void EndMoveToHints(bool forced, const HintedItems& items);
    Vector2 NearestView(Vector2 position) const;
    bool movingByHint_ = false;

    std::map<std::string, std::shared_ptr<HiddenObjectBase>> hiddenObjects_;
    std::map<int, CutObjPolygon> cutPolygons_;  // by item id
    ByName hoItems_, hoSets_;
    Names included_, excluded_;
    int highCount_ = 0;  // the first included names, which are listed first
    Names itemsToFind_;
    size_t next_ = 0;  // index of the next one to list when an entry is free
    int itemsFound_ = 0;
    bool isComplete_ = false;
    std::set<std::string, LessIgnoringCase> foundBefore_;
    std::map<int, std::shared_ptr<HOItemTask>> listed_;  // by item id: listed, but not found yet
    std::optional<MultipleEventsHandler> marks_;
    std::vector<double> badClicks_;  // the times at which they occurred
};

}  // namespace DeduzUrazod
