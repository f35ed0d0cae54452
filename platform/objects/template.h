// Templates: trees of objects that are written in files and copied as often as needed. The file is a text of JSON
// lines, one object a line, parents first; tools/content/templates.h describes it.
//
// Everything in a template is constructed and has its fields, answers calls, and is never created, switched on or
// updated. It stands as long as somebody holds the Template, or a copy that was made from it.
#pragma once
#include "platform/objects/object.h"

class Template final : public std::enable_shared_from_this<Template> {
  public:
    // From the text of a file; `path` is for messages. What can't be used is left out, with an error line. Null when
    // there is no object at all.
    static std::shared_ptr<Template> Parse(const std::string& path, std::string_view text);
    // Reads "win_prefabs/WinInventory" through the reader below, once for all who hold it. Null with an error line.
    static std::shared_ptr<Template> Load(const std::string& path);
    // Gives the text of a template's file. Whoever knows where files lie sets it, once for the process.
    static void SetReader(std::function<std::optional<std::string>(const std::string& path)> reader);
    static bool IsThere(const std::string& path);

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
    Object* ReferTo(const std::string& path);  // the other's root, which stays as long as this one

    std::string path_;
    Object* main_ = nullptr;                             // none when a scene took it
    std::map<std::string, Object*, std::less<>> named_;  // "@rowPrefab"
    std::vector<std::shared_ptr<Template>> others_;      // that fields in here refer to
    bool isBuilding_ = false;
};
