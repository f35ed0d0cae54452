// A document that outlives the program: a described object, stored as JSON in a file, a preference or elsewhere.
//     PersistedJson<GameOptions> options(InFile(folder / "options.json"));
//     options->musicVolume = 0.5f;  options.Save();
// A damaged document is set aside and logged as an error, and the object keeps its defaults. A file that can't be read
// for the moment stays for the next start, and is only set aside when another one is written.
// In a list of objects, null entries are dropped.
#pragma once
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <utility>

#include "platform/types/json.h"

namespace pond {

class Preferences;

struct JsonStorage {
    std::string name;                                  // for error messages
    std::function<std::optional<std::string>()> read;  // returns nothing if there is no document yet
    std::function<bool(const std::string&)> write;
    std::function<void()> setAside;
    bool isLogged = false;  // the error about a damaged document contains its text, which then mustn't have secrets
};
JsonStorage InFile(const std::filesystem::path& file);
// For lists: the file is deleted when the list is empty. `hasMark`: it begins with a byte order mark.
JsonStorage InListFile(const std::filesystem::path& file, bool hasMark = false);
JsonStorage InPreference(Preferences& preferences, const std::string& key);

class PersistedJsonBase {
  protected:
    explicit PersistedJsonBase(JsonStorage storage) : storage_(std::move(storage)) {}
    bool Load(const Type& type, void* object);  // false if there was none or it was damaged
    bool Save(const Type& type, const void* object) const;

  private:
    JsonStorage storage_;
};

template <class T>
class PersistedJson : PersistedJsonBase {
  public:
    explicit PersistedJson(JsonStorage storage) : PersistedJsonBase(std::move(storage)) {
        if (!Load(typeOf<T>, &object_)) object_ = T{};
        if constexpr (requires { typename T::value_type::element_type; }) std::erase(object_, nullptr);
    }
    T* operator->() { return &object_; }
    const T* operator->() const { return &object_; }
    T& operator*() { return object_; }
    const T& operator*() const { return object_; }

    // Returns true once the document is on disk.
    bool Save() const { return PersistedJsonBase::Save(typeOf<T>, &object_); }

  private:
    T object_{};
};

}  // namespace pond
