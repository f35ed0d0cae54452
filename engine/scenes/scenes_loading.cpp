/*
 * Loads queued scenes one after another and leaves each of them initialized but inactive.
 * LoadScene queues a single scene and starts LoadQueue, which calls LoadOne for each entry; that
 * makes room, loads the scene file and its resources, and runs the initialization. Progress is
 * shared through scenesDone_, sceneProgress_, sceneParts_ and resourcesDone_, which the loading
 * screen reads through GetLoadingProgress. A scene that fails is still recorded in scenes_, with
 * isValid telling the difference. The queue must not change during loading, so isLoading_ blocks
 * additions and a second start.
 */
#include "engine/logging/logger.h"
#include "engine/resources/load_task.h"
#include "engine/scenes/chapters.h"
#include "engine/scenes/scenes_service.h"
#include "engine/scripting/lua_app_script.h"
#include "engine/texts/locale_manager.h"
#include "platform/app/app.h"
#include "platform/base/cleanup.h"
#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/objects/frame_handlers.h"
#include "platform/objects/template.h"
#include "platform/outside/memory_info.h"

namespace DeduzUrazod {
namespace {

const VortaLog log = LogManager::GetLogger("ScenesManager");

// Detects whether a component of the scene throws: the frame handlers catch exceptions and only log them.
class FailuresIn {
  public:
    // The listener keeps a reference to the caller's root, not a copy, because the root is still
    // empty here and is filled in by FindRoot later. Until then exceptions are ignored. The
    // referenced root must outlive this object.
    explicit FailuresIn(const Ref<Object>& root)
        : id_(AddLogListener([this, &root](const LogMessage& message) {
              if (message.kind != LogKind::Exception || !IsMainThread() || !root) return;
              const auto* component = dynamic_cast<const Component*>(message.context);
              any_ = any_ || (component && component->Host().IsWithin(*root));
          })) {}
    FailuresIn(const FailuresIn&) = delete;
    ~FailuresIn() { RemoveLogListener(id_); }
    bool Any() const { return any_; }

  private:
    bool any_ = false;
    int id_;
};

// Selection sort: repeatedly swaps the greatest element (the last one among equals) to the end.
void SortByOrder(std::vector<IComponentInitOrder*>& all) {
    // Orders 3, 1, 2 become 2, 1, 3 and then 1, 2, 3. Equal elements may change places: with 3, 1,
    // 1 the first swap puts the last 1 before the other. An empty list or a single element skips
    // the loop.
    for (size_t last = all.size(); last-- > 1;) {
        size_t largest = last;
        for (size_t i = last; i-- > 0;) {
            if (all[i]->Order() > all[largest]->Order()) largest = i;
        }
        std::swap(all[largest], all[last]);
    }
}

// Asks only the components of the given object, so a builder further down in the scene has to be
// reached through one of them.
std::vector<ResourceLoadTask> ResourcesOf(const Object& root) {
    std::vector<ResourceLoadTask> all;
    for (Component* component : root.Components()) {
        auto* builder = dynamic_cast<ILoadingQueueBuilder*>(component);
        if (builder) std::ranges::move(builder->GetResourcesForLoading(), std::back_inserter(all));
    }
    return all;
}

}  // namespace

void ScenesManagerHelperBegin::OnCreated() {
    // Keeps a scene that the manager is loading inactive from the start. If no loading is in
    // progress, the object stays as it is.
    if (Container::Get<IScenesManager>()->IsLoading()) Host().SetActive(false);
}

bool ScenesManager::AddSceneToQueue(const std::string& scene) {
    if (isLoading_) {
        log.Error("Couldn't add scene '{}' to the queue because loading in progress.", scene);
        return false;
    }
    if (std::ranges::count(queue_, scene) > 0) {
        log.Warning("Scene '{}' already in the queue! ", scene);
        return false;
    }
    // Counts as success although nothing is queued, so a StartLoading that follows may find the
    // queue empty.
    if (IsLoaded(scene)) return true;
    if (!IsSceneAvailable(scene)) {
        log.Error("Scene '{}' does not exist!", scene);
        return false;
    }
    queue_.push_back(scene);
    return true;
}

bool ScenesManager::IsSceneAvailable(const std::string& scene) {
    return Template::Exists(app::TheContent().ScenePath(scene));
}

Task<bool> ScenesManager::LoadScene(std::string scene, std::optional<LoadingScreenType> screen) {
    // A scene that was loaded with errors gives false again without a new attempt; it has to be
    // destroyed before it can be reloaded.
    if (const auto data = Find(scene)) co_return data->isValid;
    if (!AddSceneToQueue(scene)) co_return false;
    const LoadingScreenType shown = screen ? *screen : GetLoadingScreenType(scene);
    // Loads whatever else is queued as well, so the result is false if any of those scenes fails.
    const bool succeeded = co_await StartLoading(shown);
    co_return succeeded;
}

// Returns an empty task if loading can't start; a coroutine that awaits it is cancelled.
Task<bool> ScenesManager::StartLoading(LoadingScreenType screen) {
    if (isLoading_) {
        log.Error("Loading is already in progress. Can't start new one!");
        return Task<bool>();
    }
    if (queue_.empty()) {
        log.Error("Scenes queue is empty. Nothing to load!");
        return Task<bool>();
    }
    return loading_ = LoadQueue(screen);
}

LoadingScreenType ScenesManager::GetLoadingScreenType(const std::string& scene) {
    std::optional<LoadingScreenType> screen;
    script_.CallFunction("extern_GetLoadingScreenType", Into(screen), scene);
    return screen.value_or(LoadingScreenType::None);
}

float ScenesManager::GetLoadingProgress() const {
    // With one of two scenes done and the second half loaded, this gives (1 + 0.5) / 2 = 0.75.
    // Once the queue is cleared, the divisor is 1 and the limit below keeps the result from
    // exceeding 1.
    const auto all = static_cast<float>(std::max<size_t>(queue_.size(), 1));  // the queue is empty after loading
    return std::min((static_cast<float>(scenesDone_) + sceneProgress_) / all, 1.0f);
}

void ScenesManager::OnResourceProgress(ResourceType /*type*/, const std::string& /*key*/, float part) {
    // The scene file counts as one part beside the resources. With three resources there are four
    // parts, so one finished and one half loaded give (1 + 1 + 0.5) / 4 = 0.625. Zero parts means
    // that no resources of a scene are being loaded, and the event is ignored.
    if (sceneParts_ > 0) sceneProgress_ = (1 + resourcesDone_ + part) / sceneParts_;
}

Task<bool> ScenesManager::LoadQueue(LoadingScreenType screen) {
    const ControlsOff disabledControls;
    const double began = ThisFrame().real;
    const auto screens = Container::Find<ILoadingScreenProvider>();
    const auto shown = screens && screen != LoadingScreenType::None ? screens->Current() : nullptr;
    isLoading_ = true;
    // Runs however the coroutine ends, so an exception can't leave the manager loading forever.
    // The manager itself may be gone by then, hence the check before its members are touched.
    const Cleanup loaded([this, shown] {
        if (!StillExists()) return;
        isLoading_ = false;
        queue_.clear();
        if (shown) shown->Hide();
    });
    if (shown) shown->Show(screen, Func<float>(*this, &ScenesManager::GetLoadingProgress));
    LuaAppScriptReflection::Call("extern_StartScenesLoading");  // may set the texts of the loading screen
    bool succeeded = true;
    for (scenesDone_ = 0; scenesDone_ < queue_.size(); ++scenesDone_) {
        sceneProgress_ = resourcesDone_ = sceneParts_ = 0;
        const bool oneSucceeded = co_await LoadOne(queue_[scenesDone_]);
        // Combined after the await, so one failed scene doesn't keep the rest of the queue from
        // loading.
        succeeded = succeeded && oneSucceeded;
    }
    ReportLoading(static_cast<float>(ThisFrame().real - began)).RunDetached();
    co_return succeeded;
}

// The script is called once the caller has received the result, so that it finds the new scene.
Task<> ScenesManager::ReportLoading(float seconds) {
    co_await NextFrame();
    LuaAppScriptReflection::Call("extern_FinishScenesLoading", seconds);
}

Task<bool> ScenesManager::LoadOne(std::string name) {
    log.Info("Start loading scene '{}'", name);
    const auto data = std::make_shared<SceneData>(name);
    script_.CallFunction("extern_IsAutoDestroy", Into(data->isAutoDestroy), name);
    // Done before the new scene is in scenes_, so it can't be chosen for removal itself.
    if (data->isAutoDestroy) MakeRoom();
    data->isOfChapter = Container::Get<IChaptersManager>()->IsChapterLoaded();
    const FailuresIn failures(data->root);
    try {
        co_await LoadAndInitialize(data);
        // An exception that was only logged still makes the scene invalid. If LoadAndInitialize
        // throws, this line is skipped.
        data->isValid = !failures.Any();
    } catch (const std::exception& error) {
        log.Error(error);
    }
    if (data->root) data->root->SetActive(false);
    // Loading counts as showing, so MakeRoom doesn't take a new scene for the oldest one.
    data->lastShown = ++shown_;
    scenes_.push_back(data);
    if (data->isValid)
        log.Info("Scene '{}' is successfully loaded and initialized", name);
    else
        log.Info("Scene '{}' is loaded with errors!", name);
    if (const auto used = MemoryInfo::UsedMemory()) {
        const auto free = MemoryInfo::FreeMemory();
        const std::string usedText = MemoryInfo::GetFormattedStr(*used);
        if (free)
            log.Info("Used/free memory: {}/{}", usedText, MemoryInfo::GetFormattedStr(*free));
        else
            log.Info("Used memory: {}", usedText);
    }
    co_return data->isValid;
}

// Destroys the scenes that were shown longest ago, until one more fits into the limit.
void ScenesManager::MakeRoom() {
    const Value setting = script_.LuaObject ? script_.LuaObject->Get("MaxScenesInMemory") : Value();
    const int64_t maxScenes = setting.Is<int64_t>() ? setting.To<int64_t>() : 2;
    std::vector<std::shared_ptr<SceneData>> all;
    std::ranges::copy_if(scenes_, std::back_inserter(all),
                         [](const auto& data) { return data->isAutoDestroy && data->root; });
    std::ranges::sort(all, {}, &SceneData::lastShown);
    auto count = std::ssize(all);
    for (const auto& data : all) {
        // With a limit of 2 and two inactive scenes last shown at 3 and 5, the first is destroyed,
        // the count drops to 1 and the loop ends, leaving room for the new one. Active scenes and
        // the target of a switch are passed over, so the limit can be exceeded.
        if (count < maxScenes) break;
        if (data->IsOn() || data->name == target_) continue;
        DestroyScene(data->name).RunDetached();
        --count;
    }
}

// The order matters: the root is needed to find the resources, and resources and texts have to be
// there before any component is initialized. Whatever is thrown here ends up in LoadOne, which
// marks the scene as failed by leaving out the assignment of isValid.
Task<> ScenesManager::LoadAndInitialize(std::shared_ptr<SceneData> data) {
    const std::filesystem::path path = app::TheContent().ScenePath(data->name);
    data->scene = co_await TheScenes().Load(path.string());
    FindRoot(*data);
    const std::vector<ResourceLoadTask> tasks = ResourcesOf(*data->root);
    sceneParts_ = static_cast<float>(tasks.size() + 1);
    sceneProgress_ = 1 / sceneParts_;
    for (const ResourceLoadTask& task : tasks) {
        co_await task.LoadAsync();
        sceneProgress_ = (1 + ++resourcesDone_) / sceneParts_;
    }
    sceneParts_ = 0;
    if (auto* texts = LocaleManager::Instance()) texts->LoadSceneStrings(data->name, path.parent_path().string());
    InitializeInOrder(*data);
    if (!InitializeNow(data)) co_await NextFrame();
}

void ScenesManager::FindRoot(SceneData& data) {
    // Assigned before the check below throws, so LoadOne can still deactivate the root of a
    // rejected scene.
    if (data.scene && !data.scene->Roots().empty()) data.root = data.scene->Roots().front();
    if (!data.root || !data.root->Get<ScenesManagerHelperBegin>())
        throw std::runtime_error("Scene '" + data.name +
                                 "' doesn't have 'ScenesManagerHelperBegin' script or it works wrong!");
    data.script = data.root->Get<SceneBase>();
}

// Calls every component even after one has thrown, so the log shows all failures of a scene at
// once. The exception at the end is what makes the scene invalid.
void ScenesManager::InitializeInOrder(SceneData& data) {
    std::vector<IComponentInitOrder*> all = data.root->GetAllInChildren<IComponentInitOrder>();
    SortByOrder(all);
    bool succeeded = true;
    for (IComponentInitOrder* component : all) {
        try {
            component->OrderedInit();
        } catch (...) {
            LogCurrentException(fmt::format("Initialisation of scene '{}'", data.name));
            succeeded = false;
        }
    }
    if (!succeeded) throw std::runtime_error("Scene '" + data.name + "' has not initialized objects!");
}

// Runs the scene's OnInit immediately. Returns false if it will only run in the next frame.
bool ScenesManager::InitializeNow(const std::shared_ptr<SceneData>& data) {
    auto* end = data->root->GetInChildren<ScenesManagerHelperEnd>();
    if (!end) throw std::runtime_error("Scene '" + data->name + "' doesn't have 'ScenesManagerHelperEnd' script!");
    // The callback owns a share of the data, so it stays valid if it only runs in a later frame.
    // Exceptions are logged with the script as context, which lets FailuresIn assign them to this
    // scene. The root is active only for this step and is switched off again, even after a
    // failure.
    end->onFirstUpdate = [data] {
        try {
            if (data->script) data->script->Initialize();
        } catch (...) {
            LogCurrentException(fmt::format("OnInit of scene '{}'", data->name), data->script.Get());
        }
        if (data->root) data->root->SetActive(false);
    };
    data->root->SetActive(true);
    TheFrameHandlers().RunFirstUpdates();  // now, so that the scene isn't drawn
    // A callback that is still set hasn't run yet; the caller then waits one frame before it
    // judges the scene.
    return !end->onFirstUpdate;
}

}  // namespace DeduzUrazod
