// The rules of a scene in which the player looks for hidden things: which ones lie there this time, which of them are
// asked for, and what follows from a tap. A class made from it has the list that the player reads, and shows hints.
//
// A search begins each time the player comes. Its script hears of everything first:
//   extern_OnPreprocessSearchList()         calls IncludeToSearchList and ExcludeFromSearchList
//   extern_GetAmountOfItemsToFind() -> int  below 0: all that are there
//   extern_GetRandomItems(there, foundBefore, count) -> names
//   extern_IsItemMovable(item) -> whether a drag picks it up, too
//   extern_OnPickItem(item), extern_StartItemFoundAnim(item)    the second one calls CompleteItemFoundAnim at its end
//   extern_OnBadClick(), extern_OnPenaltyForBadClicks()         four bad ones within five seconds
//   extern_SearchComplete(), extern_AllObjectsFound()           with the last find; when the list has shown it
//   extern_ModifyHintObject(id or nil) -> id or nil
#pragma once
#include "engine/core/multiple_events_handler.h"
#include "engine/hidden_objects/hidden_object.h"
#include "engine/scenes/items/polygons.h"
#include "engine/scenes/location_scene.h"
#include "platform/base/texts.h"

namespace DeduzUrazod {

// A place in the list that the player reads.
struct ITask {
    virtual ~ITask() = default;
    virtual void SetMarked(Action<> done) = 0;  // it was found: strikes it out, and tells when that has been seen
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

    // A request to the player has a name: that of one thing, or of a group, which has several members.
    std::shared_ptr<HiddenObjectBase> GetHiddenObject(const std::string& itemName) const;  // null with an error line
    std::shared_ptr<HiddenObjectBase> GetHiddenObject(int itemId) const;
    std::vector<std::shared_ptr<HiddenObjectBase>> GetGroup(const std::string& groupName) const;  // none for one thing
    const Members* GetMembers(const std::string& hoItemName) const;  // null with an error line
    float GetHoItemDifficulty(const std::string& hoItemName) const;
    bool IsHoItemActive(const std::string& hoItemName) const;  // all of it can be seen

    // --- The search
    void IncludeToSearchList(const std::string& hoItemName, bool isHigh);
    void ExcludeFromSearchList(const std::string& hoItemName);
    const Names& ItemsToFind() const { return itemsToFind_; }
    int ItemsToFindTotal() const { return static_cast<int>(itemsToFind_.size()); }
    int ItemsFound() const { return itemsFound_; }
    bool IsSearchCompleted() const { return isComplete_; }
    bool IsObjectToFind(int itemId) const override { return listed_.contains(itemId); }
    // The things of this visit count as found before from now on, in all sessions.
    void SerializeFoundItems();
    void ClearFoundItems();

    std::vector<int> CurSearchListKeys() const;  // the ids of all that is listed and not found yet

    void PickItem(SceneItemAbstract& item);
    void MarkItemAsFound(const std::string& itemName);    // without a sound, and the script isn't told
    void MarkTaskCompleted(const std::string& itemName);  // only in the list
    void CompleteItemFoundAnim(SceneItemAbstract& item, bool forced);
    // Points at some of the things that are looked for; below 1: as many as the configuration says. If they aren't in
    // sight, the camera goes there first. False when there is none, and while it is on its way.
    bool ShowHint(int count);
    static void Describe();

  protected:
    virtual int TaskListSize() const = 0;
    virtual ITask& GetTask(int place) = 0;
    virtual void SetTaskActive(int place, bool isActive) = 0;
    virtual void SetTaskData(int place, const std::string& hoItemName, int left) = 0;  // 0 for a single thing
    virtual IHintsManager& HintsManager() = 0;
    virtual int GetAmountOfItemsToFind() const { return -1; }
    virtual Names GetRandomItems(const Names& there, const Names& foundBefore, int count) const;
    // So the things that have several places lie at those whose names end in this number, "snail_2"; below 0: by chance.
    virtual int GetSpecifiedSetIndex() const { return -1; }
    virtual Rect VisibleArea() const;                            // what the player can get to see of the world
    virtual Rect SceneViewArea() const { return {0, 0, 1, 1}; }  // the share of the view that no panel covers
    Vector2 NearestView(Vector2 place) const;  // of the camera, so that it shows nothing beyond the edges
    bool IsSceneDragEnabled() const override { return !movingByHint_ && LocationScene::IsSceneDragEnabled(); }

    using HintedItems = std::vector<Ref<SceneItemAbstract>>;
    void GoToHints(const HintedItems& items);  // if need be, and points at them

    // The text for what a task wants: that of "butterflies_1" while one is left, if the scene has it.
    std::string GetLocalizedName(const std::string& key, int left) const;

    virtual void StartItemFoundAnim(SceneItemAbstract& item) { CompleteItemFoundAnim(item, false); }
    virtual void PlayItemFoundSound() {}
    virtual void PlayShowHintSound() {}
    virtual void AfterClickItem(bool isGood);
    virtual void OnSearchChanged() {}  // it began, or something was found

    void OnInit() override;
    void TellScript(std::string_view function) override;
    void OnClick(Ref<SceneItemAbstract> item) override;
    void OnClickItem(Ref<SceneItemAbstract> item) override { TryClickItem(item); }
    void OnDragBegin(Ref<SceneItemAbstract> item) override;
    void OnDragEnd(Ref<SceneItemAbstract> item) override;
    void OnSolve() override;  // finds what is in the list

    int TaskOf(const SceneItemAbstract& item) const;  // its place in the list, -1 when nobody looks for it

  private:
    struct HOItemTask {
        std::string hoItemName;
        int place = 0;
        int left = 0;
    };
    using ByName = std::map<std::string, Members, LessIgnoringCase>;

    void Gather();
    void BeginSearch();
    Names ChooseItems();
    void ShowFirstTasks();
    void AddToSearchList(const std::string& hoItemName, int place);
    void MarkItemAsFound(SceneItemAbstract& item);
    void MarkTaskCompleted(SceneItemAbstract& item);
    void OnTaskCompleteAnimFinish(int place);
    bool TryClickItem(Ref<SceneItemAbstract> item);  // whether it was of any use
    void OnBadClick();

    // --- Which things lie there: ho_placements.cpp
    struct CutObjPolygon;  // what is seen of a thing
    const CutObjPolygon* ShapeOf(const HiddenObjectBase& one) const;
    void CalcCutPolygons();
    Vector2 LargestView() const;
    void HideUnusedItems();
    void ProcessingSets(int specifiedIndex);
    bool KeepPlaces(const std::vector<Members>& sets, int number);
    Members ChoosePlaces(std::vector<Members> sets);
    const HiddenObjectBase* MostVisible(const Members& set, const Members& chosen) const;
    void HidePoorItems(const Members& chosen);

    // --- Hints: ho_hints.cpp
    HintedItems ChooseHints(int count);
    void CreateHints(const HintedItems& items);
    void ZoomOutToHints(const HintedItems& items, Vector2 target);
    void MoveToHints(const HintedItems& items, Vector2 target);
    void EndMoveToHints(bool forced, const HintedItems& items);
    bool movingByHint_ = false;

    std::map<std::string, std::shared_ptr<HiddenObjectBase>> hiddenObjects_;
    std::map<int, std::shared_ptr<const CutObjPolygon>> cutPolygons_;  // by item
    ByName hoItems_, hoSets_;
    Names included_, excluded_;
    int highCount_ = 0;  // so many of the included ones come first
    Names itemsToFind_;
    size_t next_ = 0;  // of them, to be shown when a place is free
    int itemsFound_ = 0;
    bool isComplete_ = false;
    std::set<std::string, LessIgnoringCase> foundBefore_;
    std::map<int, std::shared_ptr<HOItemTask>> listed_;  // by item: those in the list that aren't found yet
    std::optional<MultipleEventsHandler> marks_;
    std::vector<double> badClicks_;  // when they were
};

}  // namespace DeduzUrazod
