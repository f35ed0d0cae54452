/*
 * Loads groups of texts from files, keeps them by name and looks texts up in them. A lookup by
 * group name loads a missing group from the first usual path that can be read, while LoadStrings
 * reads a chosen file and then adds a usual one beneath it. Texts of a scene's items have a map of
 * their own, which only LoadSceneStrings fills. Initialize must come before any use of Instance(),
 * since it creates the object and supplies the reader for the files; DestroyObject undoes it. A
 * text that can't be found is logged and replaced by its key behind a marker.
 */
#include "engine/texts/locale_manager.h"

#include "engine/core/paths.h"
#include "engine/core/run_end.h"
#include "engine/core/text_utils.h"
#include "engine/logging/logger.h"
#include "engine/texts/locale_format.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/base/patterns.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

const VortaLog log = LogManager::GetLogger("LocaleManager");
// Precedes the key of a missing text: for BTN_OK the result is "!L!BTN_OK".
constexpr const char* missing = "!L!";

std::shared_ptr<LocaleManager>& TheInstance() {
    // The pointer itself is never deleted, so it stays usable while static objects are destroyed.
    // DestroyObject only empties it.
    static auto& instance = *new std::shared_ptr<LocaleManager>;
    return instance;
}
const AtRunEnd cleanup(RunEnd::AfterDatabase, &LocaleManager::DestroyObject);

// Returns the files that may contain a group's texts, of which the first existing one is used.
std::array<std::string, 3> UsualPaths(const std::string& groupName) {
    const std::filesystem::path window = app::TheContent().WindowPath(groupName);
    const std::filesystem::path scene = app::TheContent().ScenePath(groupName);
    // A window's texts lie beside it under the group's name, a scene's in a file named "strings",
    // the same name that LoadSceneStrings uses.
    return {"Assets/GameData/ui/_locale/" + groupName, (window.parent_path() / groupName).string(),
            (scene.parent_path() / "strings").string()};
}

}  // namespace

// --- Keys and groups

LocaleKey::LocaleKey(std::string key) : key_(std::move(key)) {
    if (key_.empty()) LogError("LocaleKey: key must be a non empty string!");
}

LocaleKey::LocaleKey(std::string key, std::string group) {
    // If one of them is empty, neither is stored, so no half-filled key comes about.
    if (key.empty() || group.empty()) {
        LogError("LocaleKey: key and group must be a non empty string!");
        return;
    }
    key_ = std::move(key);
    group_ = std::move(group);
}

const std::string& LocaleKey::Group() const {
    // The error is only logged: the caller still receives a reference to group_.
    if (!HasGroup()) LogError("LocaleKey: Attempt to get group from key without group!");
    return group_;
}

// Returns a pointer into the group, or null for an empty or unknown key. An unknown key isn't
// logged here, since only the callers know whether that is an error. An empty text is logged but
// counts as found.
const std::string* LocaleGroup::Find(const std::string& key) const {
    if (key.empty()) {
        log.Error("Empty localization key!");
        return nullptr;
    }
    const auto found = texts_.find(key);
    if (found == texts_.end()) return nullptr;
    if (found->second.empty()) log.Warning("Empty localization string! Group '{}', key '{}'.", name_, key);
    return &found->second;
}

// A key that names a group is logged, but its group is ignored: the search goes on in this one.
const std::string& LocaleGroup::KeyOf(const LocaleKey& key) const {
    if (key.HasGroup()) log.Error("Key with defined group '{}' requested from group '{}'!", key.Group(), name_);
    return key.Key();
}

std::string LocaleGroup::GetString(const std::string& key) const {
    if (const std::string* text = Find(key)) return *text;
    // Find has already logged an empty key, so this avoids a second error for it.
    if (!key.empty()) log.Error("Key '{}' in group '{}' doesn't exists.", key, name_);
    return missing + key;
}

// Leaves `text` as it was if there is no such key.
bool LocaleGroup::TryGetString(const std::string& key, std::string& text) const {
    const std::string* found = Find(key);
    if (found) text = *found;
    return found;
}

std::optional<std::string> LocaleGroup::GetKeyByRegex(const std::string& expression) const {
    const Pattern pattern(expression);
    // inOrder_ has the order in which the entries were read, so the earliest matching one wins.
    for (const Texts::value_type* entry : inOrder_) {
        if (pattern.IsIn(entry->first)) return entry->first;
    }
    return {};
}

std::vector<std::string> LocaleGroup::GetKeysByRegex(const std::string& expression) const {
    const Pattern pattern(expression);
    std::vector<std::string> keys;
    // Conversation relies on this order for its phrases.
    for (const Texts::value_type* entry : inOrder_) {
        if (pattern.IsIn(entry->first)) keys.push_back(entry->first);
    }
    return keys;
}

// --- Singleton

void LocaleManager::Initialize(Reader reader) {
    // A second call changes nothing: the first object and its reader stay.
    if (TheInstance()) return log.Error("LocaleManager class is already initialized!");
    TheInstance() = Make<LocaleManager>();
    TheInstance()->reader_ = std::move(reader);
    // GetString returns a string even for a missing text, so the optional is never empty and the
    // marker reaches the caller. The object is fetched at each call rather than captured.
    SetTranslations([](const std::string& group, const std::string& key) {
        return std::optional(Instance()->GetString(group, key));
    });
}

LocaleManager* LocaleManager::Instance() { return TheInstance().get(); }

void LocaleManager::DestroyObject() {
    // Must come first: the function set by Initialize dereferences Instance(), which is null after
    // the reset.
    SetTranslations({});
    TheInstance().reset();
}

// --- Loading

// Reads included files first, so that their texts take precedence. An unreadable file leaves the group unchanged.
bool LocaleManager::Read(const std::string& path, LocaleGroup& group, bool isFallback) {
    // reading_ contains the files whose includes are being read. If A includes B and B includes A,
    // the inner Read of A returns false here instead of recursing forever, and B's Read logs it.
    if (std::ranges::find(reading_, path) != reading_.end()) return false;
    const std::optional<std::string> content = reader_(path + ".txt");
    // Not logged here, since a missing file is normal while the usual paths are tried.
    if (!content) return false;
    const auto file = ReadLocale(*content);
    if (!file) {
        log.Error("Can't parse string: '{}'! File: '{}'", file.error().text, path);
        return false;
    }
    reading_.push_back(path);
    for (const std::string& include : file->includes) {
        const std::string included = LocaleIncludePath(path, include);
        // A failed include is logged, but the file that includes it still counts as read.
        if (!Read(included, group, isFallback)) log.Error("Unable to read file: '{}'", included);
    }
    // Once its includes are done, the path may be read again; only a cycle is refused.
    reading_.pop_back();
    for (const auto& [key, text] : file->texts) {
        // Keeps a text that is already there. If an included file has "BTN_OK = OK" and this one
        // "BTN_OK = Yes", the text stays "OK" and the duplicate is logged; in a fallback,
        // duplicates are expected. inOrder_ points into texts_, so entries must not be erased or
        // moved separately.
        const auto [entry, isNew] = group.texts_.try_emplace(key, text);
        if (isNew)
            group.inOrder_.push_back(&*entry);
        else if (!isFallback)
            log.Error("Duplicated key '{}' in the file: '{}'", key, path);
    }
    return true;
}

bool LocaleManager::Load(const std::string& path, const std::string& name, Groups& groups) {
    if (const auto existing = groups.find(name); existing != groups.end()) {
        LocaleGroup& group = *existing->second;
        // A group that a lookup loaded from this very path isn't read again, since each of its
        // keys would be logged as a duplicate. Another path adds its texts to the group.
        if (group.autoLoadedFrom_ != path && !Read(path, group)) return false;
        // From now on the group counts as loaded on request, which IsGroupExists checks.
        group.autoLoadedFrom_.clear();
        return true;
    }
    const auto group = std::make_shared<LocaleGroup>();
    group->name_ = name;
    // The group enters the map only after a successful read, so a failure leaves no empty group
    // behind.
    if (!Read(path, *group)) return false;
    groups[name] = group;
    return true;
}

bool LocaleManager::LoadStrings(const std::string& filePath, std::string groupName, bool ignoreLackOfFile) {
    if (groupName.empty()) groupName = TextUtils::ExtractFilename(filePath);
    if (groupName.empty()) {
        log.Error("Wrong path: '{}'", filePath);
        return false;
    }
    // Must be determined before Load, which adds the group.
    const bool isNew = !groups_.contains(groupName);
    const bool isLoaded = Load(filePath, groupName, groups_);
    if (!isLoaded && !ignoreLackOfFile) log.Error("Unable to read file: '{}'", filePath);
    if (!isLoaded || !isNew) return isLoaded;
    // Adds the first usual file that can be read as a fallback, or nothing if that is the file
    // just loaded. If filePath has "BTN_OK = Yes" and the usual file "BTN_OK = OK" and "BTN_NO =
    // No", the group ends up with "Yes" and "No".
    for (const std::string& path : UsualPaths(groupName))
        if (path == filePath || Read(path, *groups_[groupName], true)) break;
    return true;
}

void LocaleManager::DeleteGroup(const std::string& groupName) {
    // Whoever still holds the shared pointer keeps the group. A later lookup by this name may load
    // it again from the usual paths.
    if (!groups_.erase(groupName)) log.Error("Group '{}' doesn't exist!", groupName);
}

bool LocaleManager::IsGroupExists(const std::string& groupName) const {
    const auto group = groups_.find(groupName);
    // Groups loaded by a mere lookup don't count, so LoadSceneStrings still accepts a scene whose
    // texts were looked up before.
    return (group != groups_.end() && group->second->autoLoadedFrom_.empty()) || items_.contains(groupName);
}

bool LocaleManager::LoadSceneStrings(const std::string& sceneName, const std::string& sceneFolder) {
    if (IsGroupExists(sceneName)) {
        log.Error("Localization resources for scene '{}' is already loaded!", sceneName);
        return false;
    }
    // Both files are tried before the results are combined; a plain || of the two calls would skip
    // the items once the strings are found. One of them is enough for success.
    const bool hasStrings = Load(Utils::PathCombine({sceneFolder, "strings"}), sceneName, groups_);
    const bool hasItems = Load(Utils::PathCombine({sceneFolder, "items"}), sceneName, items_);
    return hasStrings || hasItems;
}

void LocaleManager::DeleteSceneStrings(const std::string& sceneName) {
    // Either may be absent, since a scene can have just one of the files, so nothing is logged.
    groups_.erase(sceneName);
    items_.erase(sceneName);
}

// --- Looking up

LocaleManager::Group LocaleManager::Find(const std::string& groupName) {
    if (const auto found = groups_.find(groupName); found != groups_.end()) return found->second;
    // Failures aren't remembered: each lookup of an unknown group tries these files again.
    for (const std::string& path : UsualPaths(groupName)) {
        if (!Load(path, groupName, groups_)) continue;
        // Marks the group as loaded by a lookup, and tells Load which file it needn't read again.
        groups_[groupName]->autoLoadedFrom_ = path;
        return groups_[groupName];
    }
    return nullptr;
}

LocaleManager::Group LocaleManager::GetGroup(const std::string& groupName, bool createEmpty) {
    if (Group group = Find(groupName)) return group;
    // This group isn't stored: the next call returns another one, and nothing is logged.
    if (createEmpty) return std::make_shared<LocaleGroup>();
    log.Error("There is no locale group '{}'", groupName);
    return nullptr;
}

LocaleManager::Group LocaleManager::GetItemsGroup(const std::string& sceneName, bool createEmpty) {
    // Unlike Find, this doesn't load anything: the scene's strings must have been loaded before.
    if (const auto found = items_.find(sceneName); found != items_.end()) return found->second;
    if (createEmpty) return std::make_shared<LocaleGroup>();
    log.Error("There is no locale group '{}'", sceneName);
    return nullptr;
}

std::string LocaleManager::StringOf(const Group& group, const std::string& groupName, const std::string& key) const {
    // An existing group handles a missing key itself, so the error below concerns only a missing
    // group.
    if (group) return group->GetString(key);
    log.Error("There is no such items group: '{}', key: '{}'", groupName, key);
    return missing + key;
}

std::string LocaleManager::GetString(const std::string& groupName, const std::string& key) {
    return StringOf(Find(groupName), groupName, key);
}

std::string LocaleManager::GetItemString(const std::string& sceneName, const std::string& item) {
    const auto found = items_.find(sceneName);
    return StringOf(found == items_.end() ? nullptr : found->second, sceneName, item);
}

bool LocaleManager::TryGetString(const std::string& groupName, const std::string& key, std::string& text) {
    const Group group = Find(groupName);
    // A missing group is logged, a missing key isn't. In both cases `text` stays unchanged.
    if (!group) log.Error("There is no such items group: '{}', key: '{}'", groupName, key);
    return group && group->TryGetString(key, text);
}

LocaleManager::Group LocaleManager::FindToSearch(const std::string& groupName) {
    Group group = Find(groupName);
    // Both searches below then return an empty result, the same as if no key matched.
    if (!group) log.Error("There is no such group: '{}'", groupName);
    return group;
}

std::optional<std::string> LocaleManager::GetKeyByRegex(const std::string& groupName, const std::string& expression) {
    const Group group = FindToSearch(groupName);
    return group ? group->GetKeyByRegex(expression) : std::nullopt;
}

std::vector<std::string> LocaleManager::GetKeysByRegex(const std::string& groupName, const std::string& expression) {
    const Group group = FindToSearch(groupName);
    return group ? group->GetKeysByRegex(expression) : std::vector<std::string>();
}

// --- For scripts

namespace {

// Scripts receive nil for a missing text, since "" is true in Lua.
template <class... K>
bool TryGetText(auto& texts, std::optional<std::string>& text, const K&... key) {
    // emplace() gives TryGetString an empty string to write to; after a failure it is removed
    // again, so that `text` becomes nil and not "".
    const bool isFound = texts.TryGetString(key..., text.emplace());
    if (!isFound) text.reset();
    return isFound;
}

using Found = std::optional<std::string>&;

void DescribeGroup() {
    Class<LocaleGroup> group("DeduzUrazod.LocaleGroup");
    group.property("Name", &LocaleGroup::Name);
    // The template argument selects the overload, since the name alone would be ambiguous.
    group.method<std::string(const std::string&)>("GetString", &LocaleGroup::GetString).optional();
    group.method<std::string(const LocaleKey&)>("GetString", &LocaleGroup::GetString);
    group
        .method("TryGetString", +[](LocaleGroup& all, const std::string& key, Found text) {
        return TryGetText(all, text, key);
    }).optional();
    group.method("TryGetString",
                 +[](LocaleGroup& all, const LocaleKey& key, Found text) { return TryGetText(all, text, key); });
    group.method("GetKeyByRegex", &LocaleGroup::GetKeyByRegex);
    group.method("GetKeysByRegex", &LocaleGroup::GetKeysByRegex);
    group.method("IsAnyKeyMatchRegex", &LocaleGroup::IsAnyKeyMatchRegex);
}

}  // namespace

void LocaleManager::Describe() {
    Class<LocaleKey> key("DeduzUrazod.LocaleKey");
    key.constructor<std::string>().optional();
    key.constructor<std::string, std::string>().optional();
    key.property("Key", &LocaleKey::Key);
    key.property("Group", &LocaleKey::Group);
    key.property("HasGroup", &LocaleKey::HasGroup);
    key.method("ToString", &LocaleKey::ToString);

    DescribeGroup();
    Class<LocaleManager> c("DeduzUrazod.LocaleManager");
    c.staticProperty("Instance", &LocaleManager::Instance);
    // A function pointer carries no default arguments, so the lambda supplies them: without a
    // group, "" makes LoadStrings take the name from the path.
    c.method("LoadStrings", +[](LocaleManager& all, const std::string& path, const std::optional<std::string>& group,
                                std::optional<bool> ignoreLackOfFile) {
        return all.LoadStrings(path, group.value_or(""), ignoreLackOfFile.value_or(false));
    });
    c.method("DeleteGroup", &LocaleManager::DeleteGroup);
    c.method("IsGroupExists", &LocaleManager::IsGroupExists);
    c.method("GetGroup", +[](LocaleManager& all, const std::string& name, std::optional<bool> createEmpty) {
        return all.GetGroup(name, createEmpty.value_or(false));
    });
    c.method("GetItemsGroup", +[](LocaleManager& all, const std::string& scene, std::optional<bool> createEmpty) {
        return all.GetItemsGroup(scene, createEmpty.value_or(false));
    });
    c.method<std::string(const std::string&, const std::string&)>("GetString", &LocaleManager::GetString).optional();
    c.method<std::string(const LocaleKey&)>("GetString", &LocaleManager::GetString);
    // The group precedes the key here, as in the method that TryGetText passes them on to.
    c.method("TryGetString", +[](LocaleManager& all, const std::string& group, const std::string& key, Found text) {
        return TryGetText(all, text, group, key);
    }).optional();
    c.method("TryGetString",
             +[](LocaleManager& all, const LocaleKey& key, Found text) { return TryGetText(all, text, key); });
    c.method("GetItemString", &LocaleManager::GetItemString).optional();
    c.method("GetKeyByRegex", &LocaleManager::GetKeyByRegex);
    c.method("GetKeysByRegex", &LocaleManager::GetKeysByRegex);
    c.method("IsAnyKeyMatchRegex", &LocaleManager::IsAnyKeyMatchRegex);
}

}  // namespace DeduzUrazod
