#include "game/tutorial/tutorial_animation.h"

#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "engine/scenes/location_scene.h"
#include "engine/scenes/scenes_manager.h"
#include "platform/objects/template.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace Game {

using namespace DeduzUrazod;

// --- Targets

// Searches the children first, then their descendants. Never returns the parent itself.
static Object* FindDeepChild(const Object& parent, std::string_view name) {
    for (Object* child : parent.Children())
        if (child->Name() == name) return child;
    for (const Object* child : parent.Children())
        if (Object* found = FindDeepChild(*child, name)) return found;
    return nullptr;
}

// Counts the children that are parents of such an object, from 0 on.
static Object* FindNumbered(const Object& parent, std::string_view name, int number) {
    for (const Object* child : parent.Children()) {
        Object* found = FindDeepChild(*child, name);
        if (found && number-- == 0) return found;
    }
    return nullptr;
}

Object* TutorialHelper::SearchTargetObject(const Object& scene, std::string_view path) {
    const Object* from = &scene;
    Object* target = nullptr;
    while (!path.empty()) {
        const size_t end = std::min(path.find_first_of("/."), path.size());
        const std::string_view part = path.substr(0, end);
        path.remove_prefix(std::min(end + 1, path.size()));
        if (part.empty()) continue;
        int number = 0;
        const size_t mark = part.find('#');
        const char* last = part.data() + part.size();
        const bool isNumbered = mark != part.npos && mark + 1 < part.size() &&
                                std::from_chars(part.data() + mark + 1, last, number).ptr == last;
        target = isNumbered ? FindNumbered(*from, part.substr(0, mark), number) : FindDeepChild(*from, part);
        if (!target) return nullptr;
        if (!isNumbered) from = target;
    }
    return target;
}

// --- Parts of a step

static const VortaLog log = LogManager::GetLogger("TutorialHelper");

Object* IAnimation::Scene() const { return scene_ ? &scene_->Host() : nullptr; }

Rect IAnimation::AreaOfTargets(const Object& in) const {
    BoundingBox box;
    for (const Ref<Object>& target : Targets) {
        const Rect place = target->RectangleIn(in);
        box.Add({place.x, place.y});
        box.Add({place.XMax(), place.YMax()});
    }
    return box.ToRect();
}

bool IAnimation::FindScene() {
    const auto scene = Container::Get<IScenesManager>()->GetSceneObject(SceneName);
    scene_ = dynamic_cast<LocationScene*>(scene.Get());
    if (!scene_) log.Error("TryGetSceneTransform. Scene " + SceneName + " is not found");
    return bool{scene_};
}

bool IAnimation::CallScene(const std::string& function) {
    if (function.empty() || scene_->Script().CallCachedFunction(function, this)) return true;
    log.Error("Can't call " + function + " function in scene \"" + SceneName + "\"");
    return false;
}

Object* IAnimation::AddView(const std::string& path, int order, Object& parent) const {
    const auto file = Template::Load(path);
    if (!file) return nullptr;
    Object& view = Object::Copy(file->Root(), &parent);
    view.Add<Canvas>().SetSorting(0, order);
    return &view;
}

void IAnimation::Fade(Ref<Object> view, float to) const {
    Group* group = view ? view->Get<Group>() : nullptr;
    if (!group) return;
    const float from = group->Alpha();
    group->SetTakesPointer(to > 0);
    Movements().Register(
        {.seconds = 0.3f,
         .target = view,
         .step = [group = Ref<Group>(group), from, to](float t) { group->SetAlpha(Lerp(from, to, t)); }},
        [view, to](bool) {
        if (view && to == 0) Destroy(*view);
    });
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
    c.staticMethod("SearchTargetObject", &TutorialHelper::SearchTargetObject);
}

}  // namespace Game
