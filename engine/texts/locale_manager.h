// Manages all texts that the player reads, by group and key.
//     LocaleManager::Instance()->LoadStrings("Assets/GameData/win_prefabs/WinShop", "WinShop");
//     std::string title = LocaleManager::Instance()->GetString("WinShop", "TITLE");
// A missing text is logged as an error and shown as "!L!" with its key. Groups and keys are case-insensitive. A group
// that wasn't loaded explicitly is loaded from the content's usual folders on first use. Widgets get their texts from
// here too, by Translated(group, key). Main thread only.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/base/owner.h"
#include "platform/base/texts.h"

namespace DeduzUrazod {

class LocaleKey {
  public:
    explicit LocaleKey(std::string key);
    LocaleKey(std::string key, std::string group);
    const std::string& Key() const { return key_; }
    bool HasGroup() const { return !group_.empty(); }
    const std::string& Group() const;  // logs an error if there is none
    std::string ToString() const { return group_ + ":" + key_; }

  private:
    std::string key_, group_;
};

class LocaleGroup {
  public:
    const std::string& Name() const { return name_; }
    std::string GetString(const std::string& key) const;
    bool TryGetString(const std::string& key, std::string& text) const;  // returns false if missing, without an error
    // For keys of this group, which needn't name it: logs an error if one does.
    std::string GetString(const LocaleKey& key) const { return GetString(KeyOf(key)); }
    bool TryGetString(const LocaleKey& key, std::string& text) const { return TryGetString(KeyOf(key), text); }

    // Return the keys that match a regular expression, in file order, those of included files first.
    std::optional<std::string> GetKeyByRegex(const std::string& expression) const;
    std::vector<std::string> GetKeysByRegex(const std::string& expression) const;
    bool IsAnyKeyMatchRegex(const std::string& expression) const { return GetKeyByRegex(expression).has_value(); }

  private:
    friend class LocaleManager;
    using Texts = std::map<std::string, std::string, LessIgnoringCase>;
    const std::string* Find(const std::string& key) const;
    const std::string& KeyOf(const LocaleKey& key) const;

    std::string name_;
    Texts texts_;
    std::vector<const Texts::value_type*> inOrder_;
    std::string autoLoadedFrom_;  // path; empty if the group was loaded explicitly
};

class LocaleManager : public Owner {
  public:
    // Returns the content of a file, or nullopt if it is missing.
    using Reader = std::function<std::optional<std::string>(const std::string& path)>;
    using Group = std::shared_ptr<LocaleGroup>;

    static void Initialize(Reader reader);
    static LocaleManager* Instance();  // null before Initialize and after DestroyObject
    static void DestroyObject();

    // Loads a file, whose path is given without ".txt", into a group, which is named like the file by default. Texts
    // that the group already has are kept. A new group also gets those texts of its usual file that this one lacks.
    bool LoadStrings(const std::string& filePath, std::string groupName = {}, bool ignoreLackOfFile = false);
    void DeleteGroup(const std::string& groupName);
    bool IsGroupExists(const std::string& groupName) const;  // explicitly loaded ones only
    // Loads "strings" (a normal group) and "items" (for GetItemString) of a scene's folder. False if neither exists.
    bool LoadSceneStrings(const std::string& sceneName, const std::string& sceneFolder);
    void DeleteSceneStrings(const std::string& sceneName);

    // If there is no such group, these return an empty one, or log an error and return null if `createEmpty` is false.
    Group GetGroup(const std::string& groupName, bool createEmpty = true);
    Group GetItemsGroup(const std::string& sceneName, bool createEmpty = true);
    std::string GetString(const std::string& groupName, const std::string& key);
    std::string GetString(const LocaleKey& key) { return GetString(key.Group(), key.Key()); }
    bool TryGetString(const std::string& groupName, const std::string& key, std::string& text);
    bool TryGetString(const LocaleKey& key, std::string& text) { return TryGetString(key.Group(), key.Key(), text); }
    std::string GetItemString(const std::string& sceneName, const std::string& item);
    std::optional<std::string> GetKeyByRegex(const std::string& groupName, const std::string& expression);
    std::vector<std::string> GetKeysByRegex(const std::string& groupName, const std::string& expression);
    bool IsAnyKeyMatchRegex(const std::string& groupName, const std::string& expression) {
        return GetKeyByRegex(groupName, expression).has_value();
    }

    static void Describe();

  private:
    using Groups = std::map<std::string, Group, LessIgnoringCase>;
    bool Read(const std::string& path, LocaleGroup& group, bool isFallback = false);
    bool Load(const std::string& path, const std::string& name, Groups& groups);
    Group Find(const std::string& groupName);
    Group FindToSearch(const std::string& groupName);  // logs an error and returns null if there is none
    std::string StringOf(const Group& group, const std::string& groupName, const std::string& key) const;

    Reader reader_;
    Groups groups_, items_;
    std::vector<std::string> reading_;  // the file being read, preceded by those that include it
};

}  // namespace DeduzUrazod
