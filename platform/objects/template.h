// Templates are trees of objects that are written in files and copied as often as needed. A file is a text of JSON
// lines, one object per line, parents first; tools/content/templates.h describes it.
//
// Objects and components of a template are constructed, have their fields set and can be called, but never receive
// OnCreated, and are never activated or updated. They exist as long as someone holds the Template or a copy of it.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/objects/object.h"

namespace pond {

class Template final : public std::enable_shared_from_this<Template> {
  public:
    // Builds a template from the text of a file; `path` is only used in messages. Unusable parts are left out and
    // logged as errors. Returns null if there is no main object.
    static std::shared_ptr<Template> Parse(const std::string& path, std::string_view text);
    // Loads a file such as "win_prefabs/WinInventory" through the reader below. All callers share the same template.
    // Logs an error and returns null if that fails.
    static std::shared_ptr<Template> Load(const std::string& path);
    // Sets the function that returns the text of a template's file. Called once per process, by the code that locates
    // the files.
    static void SetReader(std::function<std::optional<std::string>(const std::string& path)> reader);
    static bool Exists(const std::string& path);

    ~Template();
    const std::string& Path() const { return path_; }
    Object& Root() const { return *main_; }

  private:
    friend class Object;
    friend class Scenes;
    friend class TreeBuilder;
    explicit Template(std::string path) : path_(std::move(path)) {}
    static std::shared_ptr<Template> Read(const std::string& path);
    static std::optional<std::string> ReadText(const std::string& path);
    bool Build(std::string_view text);
    Object* ReferTo(const std::string& path);  // the root of another template, which stays loaded as long as this

    std::string path_;
    Ref<Object> main_;  // null once a scene has taken it, or if a script has destroyed it
    std::map<std::string, Ref<Object>, std::less<>> named_;  // "@rowPrefab"
    std::vector<std::shared_ptr<Template>> others_;          // templates that fields of this one refer to
    bool isBuilding_ = false;
};

}  // namespace pond
