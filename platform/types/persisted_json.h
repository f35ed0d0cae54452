// One document that outlives the program: a described object, kept as JSON in a file, a preference or a stored value.
//     PersistedJson<GameOptions> options(InFile(folder / "options.json"));
//     options->musicVolume = 0.5f;  options.Save();
// A damaged document is set aside with an error line, and the object keeps its defaults. A file that can't be read just now
// stays for the next start, and is set aside only when another one is written.
// Of a list of objects, empty places are left out.
#pragma once
#include <filesystem>
#include <functional>
#include <optional>
#include <string>

#include "platform/types/json.h"

class Preferences;

struct JsonPlace {
    std::string name;                                  // for error lines
    std::function<std::optional<std::string>()> read;  // nothing where there is no document yet
    std::function<bool(const std::string&)> write;
    std::function<void()> setAside;
};
JsonPlace InFile(const std::filesystem::path& file);
// For a list: there is no file while it is empty. `hasMark`: it begins with the mark of its encoding.
JsonPlace InListFile(const std::filesystem::path& file, bool hasMark = false);
JsonPlace InPreference(Preferences& preferences, const std::string& key);

class PersistedJsonBase {
  protected:
    explicit PersistedJsonBase(JsonPlace place) : place_(std::move(place)) {}
    bool Load(const Type& type, void* object);  // false when there was none or it was damaged
    bool Save(const Type& type, const void* object) const;

  private:
    JsonPlace place_;
};

template <class T>
class PersistedJson : PersistedJsonBase {
  public:
    explicit PersistedJson(JsonPlace place) : PersistedJsonBase(std::move(place)) {
        if (!Load(typeOf<T>, &object_)) object_ = T{};
        if constexpr (requires { typename T::value_type::element_type; }) std::erase(object_, nullptr);
    }
    T* operator->() { return &object_; }
    const T* operator->() const { return &object_; }
    T& operator*() { return object_; }
    const T& operator*() const { return object_; }

    // On the disk when it returns true.
    bool Save() const { return PersistedJsonBase::Save(typeOf<T>, &object_); }

  private:
    T object_{};
};
