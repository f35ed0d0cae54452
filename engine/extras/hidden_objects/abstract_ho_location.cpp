/*
 * Runs a scene in which the player searches for hidden objects. OnInit() gathers the objects from
 * the scene's items and reads which ones were found before. Each activation then starts a new
 * search: the lists are reset, a script may include or exclude items, the items to find are chosen
 * and the first tasks are shown. Scripts can replace the choice and its amount. The tables of
 * groups and sets hold plain pointers into hiddenObjects_, which owns the objects.
 */
#include "engine/extras/hidden_objects/abstract_ho_location.h"

#include "engine/database/data_access.h"
#include "engine/extras/hidden_objects/items_random_generator.h"
#include "engine/scenes/chapters.h"
#include "engine/scenes/items/items_collection.h"
#include "engine/texts/locale_manager.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

constexpr const char* foundExtension = "item_found";

bool Contains(const std::vector<std::string>& names, const std::string& name) {
    return std::ranges::any_of(names, [&](const std::string& one) { return EqualIgnoringCase(one, name); });
}

}  // namespace

// --- Hidden objects

void AbstractHoLocation::OnInit() {
    // Must come first, because stored names are kept only if hoItems_ knows them. Names of items
    // that the scene no longer has are ignored.
    Gather();
    const ColumnTable stored = DataAccess::SceneValuesGetByExt(CurChapterName(), SceneName(), foundExtension);
    const auto &names = stored.at("name"), &values = stored.at("value");
    for (size_t i = 0; i < names.size(); ++i) {
        const auto name = names[i].To<std::string>();
        // The value has to be tested, since ClearFoundItems() stores false instead of deleting the
        // entry.
        if (values[i].To<std::string>() == "True" && hoItems_.contains(name)) foundBefore_.insert(name);
    }
    LocationScene::OnInit();
}

// Fills three tables. Three objects of the group "apple" give one entry "apple" with three members
// in hoItems_, so they are searched for as one item. An object that belongs to a set is entered
// under its own name, even if it has a group too, and is also listed in hoSets_.
void AbstractHoLocation::Gather() {
    if (!Items()) return;
    for (const Ref<SceneItemAbstract>& item : Items()->Objects()) {
        const auto* settings = item->Host().Get<IHOSettings>();
        if (!settings) continue;
        const auto one = MakeHiddenObject(*item, *settings);
        // The first of two items with the same name wins. The pointers below must not be taken
        // from the second, because nothing would own it.
        if (!hiddenObjects_.emplace(item->Name(), one).second) continue;
        const bool isInGroup = one->IsGroupItem() && one->setName.empty();
        hoItems_[isInGroup ? one->groupName : item->Name()].push_back(one.get());
        if (!one->setName.empty()) hoSets_[one->setName].push_back(one.get());
    }
}

std::shared_ptr<HiddenObjectBase> AbstractHoLocation::MakeHiddenObject(SceneItemAbstract& item,
                                                                       const IHOSettings& settings) {
    return std::make_shared<HiddenObjectBase>(item, &settings);
}

std::shared_ptr<HiddenObjectBase> AbstractHoLocation::GetHiddenObject(const std::string& itemName) const {
    const auto found = hiddenObjects_.find(itemName);
    if (found != hiddenObjects_.end()) return found->second;
    Log(fmt::format("There is no hidden object with name '{}'!", itemName), LogKind::Error);
    return nullptr;
}

// Goes through the objects one by one, since they are indexed by name. Logs an error and returns
// null if none has the id.
std::shared_ptr<HiddenObjectBase> AbstractHoLocation::GetHiddenObject(int itemId) const {
    for (const auto& [name, one] : hiddenObjects_) {
        if (one->sceneItem && one->sceneItem->ItemId() == itemId) return one;
    }
    Log(fmt::format("There is no hidden object with id '{}'!", itemId), LogKind::Error);
    return nullptr;
}

// An item with a single member isn't a group and gives an empty result, as does an unknown name,
// without an error in the log. The members are looked up again by name to return shared pointers
// instead of plain ones.
std::optional<AbstractHoLocation::HiddenObjects> AbstractHoLocation::GetGroup(const std::string& groupName) const {
    const auto found = hoItems_.find(groupName);
    if (found == hoItems_.end() || found->second.size() < 2) return {};
    HiddenObjects members;
    for (const HiddenObjectBase* one : found->second) members.push_back(hiddenObjects_.at(one->sceneItem->Name()));
    return members;
}

const AbstractHoLocation::Members* AbstractHoLocation::GetMembers(const std::string& hoItemName) const {
    const auto found = hoItems_.find(hoItemName);
    if (found != hoItems_.end()) return &found->second;
    Log(fmt::format("There is no Item with name '{}'!", hoItemName), LogKind::Error);
    return nullptr;
}

// Returns the average of the members: difficulties 1, 2 and 3 give 2. An unknown name gives 0.
// There is no division by zero, because Gather() creates an entry only together with its first
// member.
float AbstractHoLocation::GetHoItemDifficulty(const std::string& hoItemName) const {
    const Members* members = GetMembers(hoItemName);
    if (!members) return 0;
    float sum = 0;
    for (const HiddenObjectBase* one : *members) sum += static_cast<float>(one->difficulty);
    return sum / static_cast<float>(members->size());
}

// A group is active only while every member is shown. One hidden member is enough to keep the
// whole group out of the random choice.
bool AbstractHoLocation::IsHoItemActive(const std::string& hoItemName) const {
    const Members* members = GetMembers(hoItemName);
    return members && std::ranges::all_of(*members, [](const auto* one) { return one->sceneItem->IsShown(); });
}

// --- Choice of the objects to find

void AbstractHoLocation::IncludeToSearchList(const std::string& hoItemName, bool isHigh) {
    const auto found = hoItems_.find(hoItemName);
    if (found == hoItems_.end())
        return Log(fmt::format("Couldn't include item '{}' to search list because item doesn't exist!", hoItemName),
                   LogKind::Error);
    if (!found->second.front()->setName.empty())
        return Log("Method IncludeToSearchList() doesn't support objects from sets!", LogKind::Error);
    // A repeated call changes nothing, not even the priority.
    if (Contains(included_, hoItemName)) return;
    // High items stand in front, in the order of their calls. Including a, then b as high, then c,
    // then d as high gives b, d, a, c and a highCount_ of 2.
    included_.insert(isHigh ? included_.begin() + highCount_++ : included_.end(), hoItemName);
}

// Keeps the item out of the candidates for the random choice. An item that was also included is
// still searched for.
void AbstractHoLocation::ExcludeFromSearchList(const std::string& hoItemName) {
    if (hoItems_.contains(hoItemName)) return excluded_.push_back(hoItemName);
    Log(fmt::format("Couldn't exclude item '{}' from search list because item doesn't exist!", hoItemName),
        LogKind::Error);
}

// The script is called first, since it may change which objects are shown.
void AbstractHoLocation::CallScriptHook(std::string_view function) {
    LocationScene::CallScriptHook(function);
    // Each activation starts over, so BeginSearch() has to reset what the previous search left
    // behind.
    if (function == "extern_OnActivate") BeginSearch();
}

// The order matters. The included and excluded names are cleared before OnPreprocessSearchList(),
// where the script sets them, and ChooseItems() reads them afterwards. It also looks at which
// objects are shown, so unused ones are hidden and sets are processed before it. The tasks come
// last, since they need the chosen items.
void AbstractHoLocation::BeginSearch() {
    isComplete_ = false;
    badClicks_.clear();
    CalcCutPolygons();
    HideUnusedItems();
    highCount_ = 0;
    included_.clear();
    excluded_.clear();
    OnPreprocessSearchList();
    ProcessingSets(GetSpecifiedSetIndex());
    itemsToFind_ = ChooseItems();
    itemsFound_ = 0;
    marks_.emplace(Action<>(*this, [this] { AllTasksMarked(); }));
    ShowFirstTasks();
}

void AbstractHoLocation::OnPreprocessSearchList() { LocationScene::CallScriptHook("extern_OnPreprocessSearchList"); }

void AbstractHoLocation::AllTasksMarked() {
    // Marks can also run out while the search still goes on, and then there is nothing to finish.
    if (!isComplete_) return;
    // One unit of work, so what is stored in AllObjectsFound() is committed together.
    db::UnitOfWork work(DataRequesterLocal::Connection());  // includes the rewards
    AllObjectsFound();
    work.CommitOrRestart();
}

void AbstractHoLocation::SearchComplete() { LocationScene::CallScriptHook("extern_SearchComplete"); }

void AbstractHoLocation::AllObjectsFound() { LocationScene::CallScriptHook("extern_AllObjectsFound"); }

// Puts the included items first and fills up with random ones. With an amount of 12 and 3 included
// items, 9 are chosen at random. With an amount of 3 and 5 included ones, all 5 stay, none is
// added and a warning is logged.
AbstractHoLocation::Names AbstractHoLocation::ChooseItems() {
    Names there, foundBefore;
    for (const auto& [name, members] : hoItems_) {
        // Included items are added anyway, and as candidates they could use up a random place for
        // nothing.
        const bool isChosenAlready = Contains(included_, name) || Contains(excluded_, name);
        if (isChosenAlready || !IsHoItemActive(name)) continue;
        there.push_back(name);
        if (foundBefore_.contains(name)) foundBefore.push_back(name);
    }
    for (const std::string& name : included_) {
        // Included items skip the test for being active, so their objects may still be hidden and
        // couldn't be found.
        for (const HiddenObjectBase* one : hoItems_.at(name)) one->sceneItem->SetShown(true);
    }
    int count = ChooseAmountOfItemsToFind();
    const int forced = static_cast<int>(included_.size());
    if (count < 0) count = static_cast<int>(there.size());
    if (count < forced) LogWarning(this, "'requestedItemsCount={}' less then 'includedItemsCount={}'", count, forced);
    const Names chosen = ChooseRandomItems(there, foundBefore, std::max(0, count - forced));
    Names all = included_;
    // The choice may come from a script, so unknown names and duplicates are filtered out here.
    // AddToSearchList() relies on this, as it throws for a name that isn't in hoItems_.
    std::ranges::copy_if(chosen, std::back_inserter(all),
                         [&](const auto& name) { return hoItems_.contains(name) && !Contains(all, name); });
    // Mixes everything behind the high items. In b, d, a, c, x, y with a highCount_ of 2, b and d
    // keep their places.
    std::span rest(all.begin() + highCount_, all.end());
    TheEnvironment().random.Shuffle(rest);
    return all;
}

int AbstractHoLocation::ChooseAmountOfItemsToFind() {
    int count = 0;
    // The amount from the script counts if the call succeeds, otherwise that of the class.
    return Script().CallFunction("extern_GetAmountOfItemsToFind", Into(count)) ? count : GetAmountOfItemsToFind();
}

// The script gets the candidates, those found before and the number wanted. If the call fails or
// returns no table, GetRandomItems() chooses instead.
AbstractHoLocation::Names AbstractHoLocation::ChooseRandomItems(const Names& there, const Names& foundBefore,
                                                                int count) {
    std::shared_ptr<LuaTable> names;
    if (!Script().CallFunction("extern_GetRandomItems", Into(names), there, foundBefore, count) || !names)
        return GetRandomItems(there, foundBefore, count);
    Names chosen;
    for (const auto& [index, name] : names->GetData()) name.TryTo(chosen.emplace_back());
    return chosen;
}

// Looks in the items group of the scene first, then in its general group. In each, with 3 left,
// "apple_3" is tried before "apple", so a language can have a text for each number. A plain text
// in the first group therefore wins over a counted one in the second. Translated() is the last
// resort.
std::string AbstractHoLocation::GetLocalizedName(const std::string& key, int left) const {
    const auto counted = fmt::format("{}_{}", key, left);
    if (LocaleManager* texts = LocaleManager::Instance()) {
        std::string text;
        for (const auto& group : {texts->GetItemsGroup(SceneName()), texts->GetGroup(SceneName())}) {
            if ((left > 0 && group->TryGetString(counted, text)) || group->TryGetString(key, text)) return text;
        }
    }
    return Translated(SceneName(), key);
}

// Prefers objects that weren't found before.
AbstractHoLocation::Names AbstractHoLocation::GetRandomItems(const Names& there, const Names& foundBefore,
                                                             int count) const {
    const ItemsRandomGenerator generator([this](const std::string& name) { return GetHoItemDifficulty(name); });
    Names fresh, chosen;
    std::ranges::copy_if(there, std::back_inserter(fresh),
                         [&](const auto& name) { return !Contains(foundBefore, name); });
    generator.FillListWithRandomItems(fresh, chosen, count);
    // Asks only for what is still lacking: if 9 are wanted and 7 fresh ones were added, 2 come
    // from those found before.
    generator.FillListWithRandomItems(foundBefore, chosen, count - static_cast<int>(chosen.size()));
    return chosen;
}

// --- The list

void AbstractHoLocation::ShowFirstTasks() {
    listed_.clear();
    const int size = TaskListSize(), shown = std::min(TaskListLimit(), ItemsToFindTotal());
    for (int index = 0; index < std::max(size, shown); ++index) {
        if (index < size) SetTaskActive(index, index < shown);
        if (index < shown) AddToSearchList(itemsToFind_[index], index);
    }
    // The index of the first item that isn't on the list yet.
    next_ = shown;
}

// All members of a group share one task, so whichever is found leads to the same place on the
// list. The count is 0 for a single object, which sets it apart from a group.
void AbstractHoLocation::AddToSearchList(const std::string& hoItemName, int taskIndex) {
    const Members& members = hoItems_.at(hoItemName);
    const int count = members.size() > 1 ? static_cast<int>(members.size()) : 0;
    const auto task = std::make_shared<HOItemTask>(hoItemName, taskIndex, count);
    for (const HiddenObjectBase* one : members) listed_[one->sceneItem->ItemId()] = task;
    // Reset first, so that it can't wipe the data that is set next.
    GetTask(taskIndex).ResetToDefault();
    SetTaskData(taskIndex, hoItemName, count);
    OnAddToSearchList(hoItemName, taskIndex);
}

// Returns the ids of scene items, not of tasks: a listed group of three objects gives three keys.
std::vector<int> AbstractHoLocation::CurSearchListKeys() const {
    std::vector<int> ids;
    for (const auto& [id, task] : listed_) ids.push_back(id);
    return ids;
}

// --- Objects found before

void AbstractHoLocation::SerializeFoundItems() {
    for (const std::string& name : itemsToFind_) {
        DataAccess::SceneValueSet(CurChapterName(), SceneName(), name, true, foundExtension);
        foundBefore_.insert(name);
    }
}

// Works from the stored entries and not from foundBefore_, so names that the scene no longer has
// are reset too.
void AbstractHoLocation::ClearFoundItems() {
    foundBefore_.clear();
    const ColumnTable stored = DataAccess::SceneValuesGetByExt(CurChapterName(), SceneName(), foundExtension);
    for (const auto& name : stored.at("name"))
        DataAccess::SceneValueSet(CurChapterName(), SceneName(), name.To<std::string>(), false, foundExtension);
}

void AbstractHoLocation::Describe() {
    Class<AbstractHoLocation> c("DeduzUrazod.HiddenObjects.AbstractHoLocation");
    c.bases<LocationScene>();
    c.method("IncludeToSearchList", &AbstractHoLocation::IncludeToSearchList);
    c.method("ExcludeFromSearchList", &AbstractHoLocation::ExcludeFromSearchList);
    // Overloads need their signature spelled out, or the compiler couldn't tell which of the two
    // is meant.
    c.method<std::shared_ptr<HiddenObjectBase>(int) const>("GetHiddenObject", &AbstractHoLocation::GetHiddenObject);
    c.method<std::shared_ptr<HiddenObjectBase>(const std::string&) const>("GetHiddenObject",
                                                                          &AbstractHoLocation::GetHiddenObject);
    c.method("GetGroup", &AbstractHoLocation::GetGroup);
    // Uses the same test as Gather(), namely whether the item's host has settings for hidden
    // objects. Null gives false.
    c.method("IsHO", +[](AbstractHoLocation&, Ref<SceneItemAbstract> item) {
        return item && item->Host().Get<IHOSettings>() != nullptr;
    });
    c.property("CurSearchListKeys", &AbstractHoLocation::CurSearchListKeys);
    c.method<void(const std::string&)>("MarkItemAsFound", &AbstractHoLocation::MarkItemAsFound);
    c.method<void(ISceneItem&)>("MarkItemAsFound", &AbstractHoLocation::MarkItemAsFound);
    c.method<void(const std::string&)>("MarkTaskCompleted", &AbstractHoLocation::MarkTaskCompleted);
    c.method<void(ISceneItem&)>("MarkTaskCompleted", &AbstractHoLocation::MarkTaskCompleted);
    c.method("GetHoItemDifficulty", &AbstractHoLocation::GetHoItemDifficulty);
    c.method("IsHoItemActive", &AbstractHoLocation::IsHoItemActive);
    c.method("IsObjectToFind", &AbstractHoLocation::IsObjectToFind);
    c.method("IsSearchCompleted", &AbstractHoLocation::IsSearchCompleted);
    c.property("ItemsToFind", &AbstractHoLocation::ItemsToFind);
    c.property("ItemsToFindTotal", &AbstractHoLocation::ItemsToFindTotal);
    c.property("ItemsFound", &AbstractHoLocation::ItemsFound);
    c.method("SerializeFoundItems", &AbstractHoLocation::SerializeFoundItems);
    c.method("ClearFoundItems", &AbstractHoLocation::ClearFoundItems);
    c.method("PickItem", &AbstractHoLocation::PickItem);
    c.method("CompleteItemFoundAnim", &AbstractHoLocation::CompleteItemFoundAnim);
    c.method("ShowHint", &AbstractHoLocation::ShowHint);
}

}  // namespace DeduzUrazod
