// Scenes: trees of objects that are loaded and unloaded as a whole. They lie beside each other; one is active, and new
// objects without a parent go there.
#pragma once
#include "platform/base/owner.h"
#include "platform/base/task.h"
#include "platform/objects/object.h"

class Scene final : public Owner {
  public:
    Scene(std::string name, std::string path) : name_(std::move(name)), path_(std::move(path)) {}

    const std::string& Name() const { return name_; }
    const std::string& Path() const { return path_; }  // of the file that it came from; empty for one made by code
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
    std::shared_ptr<Owner> self_;  // until it has ended
};

// Loading and unloading happen between two handlers, never inside the call that asks for them.
class Scenes : public Owner {
  public:
    // Empty when there is no such scene or its file can't be read; an error line says why. The objects are made in one
    // go: first all are constructed, then the root is switched on, if it shall be, and all components are created.
    Task<Ref<Scene>> Load(std::string path);
    // The same instead of all others, which are gone when it is made.
    Task<Ref<Scene>> LoadAlone(std::string path);
    Task<> Unload(Ref<Scene> scene);
    Scene& Make(std::string name);  // empty
    void EndRun();                  // all are gone, and what is being loaded won't come

    const std::vector<Scene*>& Loaded() const { return loaded_; }  // in the order in which they came
    Scene* Find(std::string_view name) const;
    Object* FindObject(std::string_view path) const;  // in all of them
    Scene& Active();                                  // made when there is none
    void SetActive(Scene& scene) { active_ = &scene; }

    // Takes a root out of its scene: it stays until it is destroyed, through all loads and restarts.
    void KeepForever(Object& root);
    std::vector<Scene*> WithLasting() const;  // all loaded scenes, and the one of what is kept forever

  private:
    friend class Scene;
    Scene& Add(std::string name, std::string path);
    Scene* Build(const std::string& path);

    std::vector<Scene*> loaded_;
    Ref<Scene> active_;
    Scene* lasting_ = nullptr;
    int run_ = 0;
};

Scenes& TheScenes();
