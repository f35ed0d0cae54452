// All texts that the player reads, by group and key.
//     LocaleManager::Instance()->LoadStrings("Assets/GameData/win_prefabs/WinShop", "WinShop");
//     std::string title = LocaleManager::Instance()->GetString("WinShop", "TITLE");
// A text that isn't there is an error line and shown as "!L!" and its key. Groups and keys ignore the case of letters.
// A group that nobody loaded is looked for where the content keeps groups when it is first needed. What widgets show by
// themselves comes from here too, by Translated(group, key). Main thread only.
#pragma once
#include <functional>
#include <map>
#include <optional>

#include "platform/base/owner.h"
#include "platform/base/texts.h"

namespace DeduzUrazod {

class LocaleKey {
  public:
    explicit LocaleKey(std::string key);
    LocaleKey(std::string key, std::string group);
    const std::string& Key() const { return key_; }
    bool HasGroup() const { return !group_.empty(); }
    const std::string& Group() const;  // an error line when it has none
    std::string ToString() const { return group_ + ":" + key_; }

  private:
    std::string key_, group_;
};

class LocaleGroup {
  public:
    const std::string& Name() const { return name_; }
    std::string GetString(const std::string& key) const;
    bool TryGetString(const std::string& key, std::string& text) const;  // false without an error line

    // Keys that match a pattern, in the order of the file, those of included files first.
    std::optional<std::string> GetKeyByRegex(const std::string& expression) const;
    std::vector<std::string> GetKeysByRegex(const std::string& expression) const;
    bool IsAnyKeyMatchRegex(const std::string& expression) const { return GetKeyByRegex(expression).has_value(); }

  private:
    friend class LocaleManager;
    using Texts = std::map<std::string, std::string, LessIgnoringCase>;
    const std::string* Find(const std::string& key) const;

    std::string name_;
    Texts texts_;
    std::vector<const Texts::value_type*> inOrder_;
    bool cameByItself_ = false;
};

class LocaleManager : public Owner {
  public:
    // Gives the content of a file, or nothing.
    using Reader = std::function<std::optional<std::string>(const std::string& path)>;
    using Group = std::shared_ptr<LocaleGroup>;

    static void Initialize(Reader reader);
    static LocaleManager* Instance();  // null before Initialize and after DestroyObject
    static void DestroyObject();

    // A path without ".txt". Without a name the group is called like the file. A text that the group has stays.
    bool LoadStrings(const std::string& filePath, std::string groupName = {}, bool ignoreLackOfFile = false);
    void DeleteGroup(const std::string& groupName);
    bool IsGroupExists(const std::string& groupName) const;  // that was loaded
    // Of a scene's folder: "strings" becomes a group like others, "items" is asked by GetItemString. False when it has
    // neither.
    bool LoadSceneStrings(const std::string& sceneName, const std::string& sceneFolder);
    void DeleteSceneStrings(const std::string& sceneName);

    // When there is none: null with an error line, or an empty one that nobody else sees.
    Group GetGroup(const std::string& groupName, bool createEmpty = false);
    Group GetItemsGroup(const std::string& sceneName, bool createEmpty = false);
    std::string GetString(const std::string& groupName, const std::string& key);
    std::string GetString(const LocaleKey& key) { return GetString(key.Group(), key.Key()); }
    bool TryGetString(const std::string& groupName, const std::string& key, std::string& text);
    std::string GetItemString(const std::string& sceneName, const std::string& item);
    std::vector<std::string> GetKeysByRegex(const std::string& groupName, const std::string& expression);

    static void Describe();

  private:
    using Groups = std::map<std::string, Group, LessIgnoringCase>;
    bool Read(const std::string& path, LocaleGroup& group);
    bool Load(const std::string& path, const std::string& name, Groups& groups);
    Group Find(const std::string& groupName);
    std::string StringOf(const Group& group, const std::string& groupName, const std::string& key) const;

    Reader reader_;
    Groups groups_, items_;
    std::vector<std::string> reading_;  // a file and those that include it
};

}  // namespace DeduzUrazod
