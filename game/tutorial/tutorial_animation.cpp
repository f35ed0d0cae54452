/*
 * Finds the objects that a tutorial step points at, and links the parts of a step to a scene and
 * its script. Targets are looked up by a path of names below a scene's root object. A part
 * resolves its scene by name with FindScene first; Scene and CallScene then use the stored result.
 * Failures come back as null or false. The two Describe methods register these functions under
 * fixed names.
 */
#include "game/tutorial/tutorial_animation.h"

#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "engine/scenes/location_scene.h"
#include "engine/scenes/scenes_manager.h"
#include "platform/base/numbers.h"
#include "platform/objects/template.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace Game {

static const VortaLog log = LogManager::GetLogger("TutorialHelper");

// --- Targets

// Searches the children first, then their descendants. Never returns the parent itself.
static Object* FindDeepChild(const Object& parent, std::string_view name) {
    // A direct child wins over a deeper object of the same name. After that the search goes depth
    // first, so a match deep below the first child comes before a shallower one below the second.
    for (Object* child : parent.Children())
        if (child->Name() == name) return child;
    for (const Object* child : parent.Children())
        if (Object* found = FindDeepChild(*child, name)) return found;
    return nullptr;
}

// Returns the first such object below each child that has one.
static std::vector<Ref<Object>> FindDeepInChilds(const Object& parent, std::string_view name) {
    // An index into the result counts the children that contain a match, not the matches. A child
    // that has the name itself doesn't count.
    std::vector<Ref<Object>> found;
    for (const Object* child : parent.Children())
        if (Object* object = FindDeepChild(*child, name)) found.emplace_back(object);
    return found;
}

// Both / and . separate the parts, and a plain name may lie at any depth. "Cell#1" takes the
// second entry of FindDeepInChilds, as numbers start at 0. An empty path gives null.
static Object* Search(const Object& scene, std::string_view path) {
    const Object* from = &scene;
    Object* target = nullptr;
    while (!path.empty()) {
        const size_t end = std::min(path.find_first_of("/."), path.size());
        const std::string_view part = path.substr(0, end);
        // The last part has no separator after it, so the cut is limited to what remains.
        path.remove_prefix(std::min(end + 1, path.size()));
        if (part.empty()) continue;
        const size_t mark = part.find('#');
        // If no number follows the #, the whole part, # included, is searched as a plain name.
        const auto number = mark != part.npos ? ParseNumber<size_t>(part.substr(mark + 1)) : std::nullopt;
        if (number) {
            const auto all = FindDeepInChilds(*from, part.substr(0, mark));
            target = *number < all.size() ? all[*number].Get() : nullptr;
        } else {
            target = FindDeepChild(*from, part);
        }
        if (!target) return nullptr;
        // A numbered part sets the result but not the starting point: in "List/Cell#1/Icon", Icon
        // is searched below List.
        if (!number) from = target;
    }
    return target;
}

Object* TutorialHelper::SearchTargetObject(const Object& scene, std::string_view path, bool showLog) {
    Object* target = Search(scene, path);
    if (!target && showLog) log.Error("Can't found game object by path: {}", path);
    return target;
}

// An inactive scene counts as missing; both cases log an error.
Ref<SceneBase> TutorialHelper::FindScene(const std::string& name) {
    const auto scene = Container::Get<IScenesManager>()->GetSceneObject(name);
    if (scene && scene->Active()) return scene;
    log.Error("TryGetSceneTransform. Scene {} is not found", name);
    return nullptr;
}

// --- Parts of a step

Object* IAnimation::Scene() const { return scene_ ? &scene_->Host() : nullptr; }

// Also false if the scene exists but isn't a LocationScene.
bool IAnimation::FindScene() {
    scene_ = dynamic_cast<LocationScene*>(TutorialHelper::FindScene(SceneName).Get());
    return bool{scene_};
}

// Call it after FindScene has succeeded, since it uses scene_. An empty name means there is
// nothing to call and counts as success.
bool IAnimation::CallScene(const std::string& function) {
    if (function.empty()) return true;
    if (!scene_->Script().LuaObject) {
        log.Error("Scene \"{}\" has not lua", SceneName);
        return false;
    }
    if (scene_->Script().CallFunction(function, this)) return true;
    log.Error("Can't call {} function in scene \"{}\"", function, SceneName);
    return false;
}

// Null if the template can't be loaded. The copy gets its own Canvas to carry the sorting order.
Object* IAnimation::AddView(const std::string& path, int order, Object& parent) const {
    const auto file = Template::Load(path);
    if (!file) return nullptr;
    Object& view = Object::Copy(file->Root(), &parent);
    view.Add<Canvas>().SetSorting(0, order);
    return &view;
}

void IAnimation::Describe() {
    Class<IAnimation> c("Game.IAnimation");
    c.property("Scene", &IAnimation::Scene);
    c.field("Targets", &IAnimation::Targets);
    c.field("TemplatePath", &IAnimation::TemplatePath);
    c.field("SceneName", &IAnimation::SceneName);
    c.field("ApplySettingsLuaFuncName", &IAnimation::ApplySettingsLuaFuncName);
    c.method("ApplySettings", &IAnimation::ApplySettings);
    c.method("Start", &IAnimation::Start);
    c.method("Destroy", &IAnimation::Leave);
}

void TutorialHelper::Describe() {
    Class<TutorialHelper> c("Game.TutorialHelper");
    c.staticMethod("TryGetSceneTransform", +[](const std::string& name, Ref<Object>& scene) {
        if (const auto found = FindScene(name)) scene = &found->Host();
        return bool{scene};
    });
    c.staticMethod("TryGetScene", +[](const std::string& name, Ref<Object>& scene, Ref<Canvas>& canvas) {
        if (name.empty()) {
            log.Error("TryGetScene. Scene name is null or empty");
            return false;
        }
        // The result depends on the scene alone, not on whether a canvas was found.
        if (const auto found = FindScene(name)) {
            scene = &found->Host();
            canvas = scene->GetInChildren<Canvas>();
        }
        return bool{scene};
    });
    c.staticMethod("TrySearchTargetObject",
                   +[](const Object& scene, const std::string& path, Ref<Object>& target, bool showLog) {
        target = SearchTargetObject(scene, path, showLog);
        return bool{target};
    });
    c.staticMethod("FindDeepChild", +[](const Object& parent, const std::string& name) {
        return Ref<Object>(FindDeepChild(parent, name));
    });
    c.staticMethod("FindDeepInChilds",
                   +[](const Object& parent, const std::string& name) { return FindDeepInChilds(parent, name); });
    c.staticMethod("PreprocessTargetScene", +[](Object& target) { return Ref<Object>(&target); });
    // Whole units to the right of a target's centre.
    c.staticMethod("CalculatePosition", +[](Vector2 center, float radius) {
        // Rounds down below zero too: centre (10.7, -4.2) with radius 2.5 gives (13, -5).
        return Vector2(std::floor(center.x + radius), std::floor(center.y));
    });
    // Same rounding as CalculatePosition, but the result goes into position with z 0, and the
    // canvas isn't used.
    c.staticMethod("CalculateTutorialParameters",
                   +[](const Ref<Canvas>&, Vector2 center, float offset, Vector3& position) {
        position = {std::floor(center.x + offset), std::floor(center.y), 0};
    });
}

}  // namespace Game
