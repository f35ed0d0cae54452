/*
 * Keeps the list of loaded scenes, and builds, finds and destroys them. Loading and unloading
 * first wait for the next frame; then Build() reads a fresh template and hands its objects to a
 * new scene. A scene owns itself through self_: when it is destroyed, OnLeave() takes it out of
 * the list and OnEnded() gives up that reference.
 */
#include "platform/objects/scenes.h"

#include <filesystem>

#include "platform/objects/template.h"

namespace pond {

Scenes& TheScenes() {
    static Scenes& scenes = *new Scenes;
    return scenes;
}

// --- Scene

void Scene::CollectParts(std::vector<Owner*>& parts) {
    for (Object* root : roots_) root->CollectParts(parts);
    parts.push_back(this);
}

void Scene::OnLeave() { std::erase(TheScenes().loaded_, this); }

// The local takes the reference over, so self_ is already empty if the local's end frees the
// scene.
void Scene::OnEnded() { const auto self = std::move(self_); }

// --- Scenes

Scene& Scenes::Add(std::string name, std::string path) {
    auto* scene = new Scene(std::move(name), std::move(path));
    scene->self_ = WrapOwner(scene);
    return *loaded_.emplace_back(scene);
}

Scene& Scenes::Make(std::string name) { return Add(std::move(name), ""); }

Task<Ref<Scene>> Scenes::Load(std::string path) {
    co_await NextFrame();
    co_return Build(path);
}

// The loop relies on Destroy() shortening loaded_ at once, through OnLeave().
Task<Ref<Scene>> Scenes::LoadAlone(std::string path) {
    co_await NextFrame();
    while (!loaded_.empty()) Destroy(*loaded_.back());
    co_return Build(path);
}

Task<> Scenes::Unload(Ref<Scene> scene) {
    co_await NextFrame();
    if (scene) Destroy(*scene);
}

void Scenes::EndRun() {
    while (!loaded_.empty()) Destroy(*loaded_.back());
    DropTasks();  // last, since the end of a window may begin to load a scene
}

Scene* Scenes::Build(const std::string& path) {
    const auto file = Template::Read(path);
    if (!file) return nullptr;
    // The scene is named after the file without folders and extension: "maps/Town.txt" gives
    // "Town".
    Scene& scene = Add(std::filesystem::path(path).stem().string(), path);
    if (!active_) active_ = &scene;
    Object::MoveToScene(file, scene);
    return &scene;
}

Scene* Scenes::Find(std::string_view name) const {
    const auto found = std::ranges::find(loaded_, name, &Scene::Name);
    return found == loaded_.end() ? nullptr : *found;
}

Object* Scenes::FindObject(std::string_view path) const {
    for (const Scene* scene : loaded_) {
        for (Object* root : scene->Roots()) {
            // Find() covers only what is below the root, so the root's own name is compared here.
            if (root->Name() == path) return root;
            if (Object* found = root->Find(path)) return found;
        }
    }
    return nullptr;
}

Scene& Scenes::Active() {
    if (!active_) active_ = loaded_.empty() ? &Make("") : loaded_.back();
    return *active_;
}

}  // namespace pond
