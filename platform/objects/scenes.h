// Scenes are trees of objects that are loaded and unloaded as a whole. Several can be loaded at once; one is active and
// receives new objects that have no parent.
#pragma once
#include <fmt/format.h>

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/base/owner.h"
#include "platform/base/task.h"
#include "platform/objects/object.h"

namespace pond {

class Scene final : public Owner {
  public:
    Scene(std::string name, std::string path) : name_(std::move(name)), path_(std::move(path)) {}

    const std::string& Name() const { return name_; }
    const std::string& Path() const { return path_; }  // of the file it was loaded from; empty if made by code
    const std::vector<Object*>& Roots() const { return roots_; }
    std::string ToString() const override { return fmt::format("scene '{}'", name_); }

  private:
    friend class Object;
    friend class Scenes;
    void CollectParts(std::vector<Owner*>& parts) override;
    void OnLeave() override;
    void OnEnded() override;

    std::string name_, path_;
    std::vector<Object*> roots_;
    std::shared_ptr<Owner> self_;  // owning reference to itself until OnEnded()
};

// Scenes are loaded and unloaded in the next frame, never inside the call that requests it.
class Scenes : public Owner {
  public:
    // Returns an empty Ref and logs an error if there is no such scene or its file can't be read. All objects are made
    // within one frame: first all are constructed, then the root is activated, unless the file says "off", and all
    // components receive OnCreated.
    Task<Ref<Scene>> Load(std::string path);
    // Like Load(), but destroys all other scenes first.
    Task<Ref<Scene>> LoadAlone(std::string path);
    Task<> Unload(Ref<Scene> scene);
    Scene& Make(std::string name);  // empty
    void EndRun();                  // destroys all scenes and cancels those being loaded

    const std::vector<Scene*>& Loaded() const { return loaded_; }  // in loading order
    Scene* Find(std::string_view name) const;
    Object* FindObject(std::string_view path) const;  // searches all loaded scenes
    Scene& Active();                                  // makes an empty one if none is loaded
    void SetActive(Scene& scene) { active_ = &scene; }

  private:
    friend class Scene;
    Scene& Add(std::string name, std::string path);
    Scene* Build(const std::string& path);

    std::vector<Scene*> loaded_;
    Ref<Scene> active_;
};

Scenes& TheScenes();

}  // namespace pond
