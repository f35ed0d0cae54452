// The implementation of IScenesManager. The application creates one per run; all other code uses scenes_manager.h.
//
// Its script is scenes_manager.lua, which sees the manager as `this` and may define MaxScenesInMemory,
// extern_IsAutoDestroy, extern_GetLoadingScreenType, extern_IsFade, extern_GetFadeTime and extern_GetFadeColor.
#pragma once
#include <cstddef>
#include <cstdint>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/app_global.h"
#include "engine/core/container.h"
#include "engine/resources/res_manager.h"
#include "engine/scenes/closeups.h"
#include "engine/scenes/fade_screen.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/scripting/lua_script_helper.h"
#include "platform/objects/scenes.h"

namespace DeduzUrazod {

// The first component of each scene's root. Keeps the scene inactive while its resources are loaded.
class ScenesManagerHelperBegin final : public Component {
  public:
    int ExecutionOrder() const override { return std::numeric_limits<int>::min(); }

  protected:
    void OnCreated() override;
};

// The last component of each scene's root. Its first update initialises the scene.
class ScenesManagerHelperEnd final : public Component {
  public:
    Action<> onFirstUpdate;

  protected:
    void OnFirstUpdate() override { std::exchange(onFirstUpdate, {})(); }
};

class ScenesManager final : public Owner, public IScenesManager, public IDisposable {
  public:
    ScenesManager();
    void Dispose() override;

    bool IsLoading() const override { return isLoading_; }
    const std::string& CurSceneName() const override { return current_; }
    Ref<SceneBase> CurSceneObject() const override { return GetSceneObject(current_); }
    std::vector<std::string> LoadedScenes() const override;
    bool IsLoaded(const std::string& scene) const override { return Find(scene) != nullptr; }
    Ref<SceneBase> GetSceneObject(const std::string& scene) const override;
    Ref<Object> GetSceneGameObject(const std::string& scene) const override;

    Task<bool> LoadScene(std::string scene, std::optional<LoadingScreenType> screen) override;
    bool AddSceneToQueue(const std::string& scene) override;
    Task<bool> StartLoading(LoadingScreenType screen) override;
    bool SceneSetActive(const std::string& scene, bool isActive) override;

    Task<> DestroyScene(std::string scene) override;
    Task<> DestroyUnusedScenes() override;
    void MarkSceneForErase(const std::string& scene) override;
    Task<> DestroyMarked() override;
    Task<> DestroyChapterScenes() override;
    void StoreScenesState() override;
    void RestoreScenesState() override;

    Task<bool> SwitchScene(std::string scene) override;
    Task<bool> SwitchSceneForward(std::string scene, std::string cameFrom) override;
    Task<bool> SwitchSceneBackward() override;
    void ResetSwitchScenesOrder() override { cameFrom_.clear(); }

    void RegisterCloseupHandler(const std::string& id, Ref<ICloseupHandler> frame) override;
    void SetDefaultCloseupHandler(const std::string& id) override;
    Task<bool> OpenCloseup(std::string scene, Func<bool, bool> mayClose, std::string frameId) override;
    void CloseCloseup() override;
    void ForceCloseCloseup() override;
    bool IsCloseup() const override { return closeup_.has_value(); }

    void PushToLostFocus() override;
    void PopFromLostFocus() override;
    static void Describe();

  private:
    struct SceneData {
        std::string name;
        Ref<Scene> scene;
        Ref<Object> root;  // null if loading failed too early
        Ref<SceneBase> script;
        bool isAutoDestroy = false;  // may be destroyed while inactive, to make room for other scenes
        bool isValid = false;
        bool isMarked = false;  // to be destroyed by DestroyMarked()
        bool isOfChapter = false;
        bool wasActive = false;
        int64_t lastShown = 0;
        bool IsOn() const { return root && root->IsActive(); }
    };
    struct Fade {
        bool isWanted = false;
        float seconds = 0.2f;
        Color color{0, 0, 0, 1};
    };
    struct Closeup {
        Ref<ICloseupHandler> frame;
        Func<bool, bool> mayClose;
        std::string over;    // the scene below
        Ref<Camera> camera;  // enabled for the close-up; null if it lies on the screen
    };
    std::shared_ptr<SceneData> Find(const std::string& scene) const;

    // --- scenes_loading.cpp
    Task<bool> LoadQueue(LoadingScreenType screen);
    Task<> ReportLoading(float seconds);
    LoadingScreenType GetLoadingScreenType(const std::string& scene);
    float GetLoadingProgress() const;
    void OnResourceProgress(ResourceType type, const std::string& key, float part);
    Task<bool> LoadOne(std::string name);
    Task<> LoadAndInitialize(std::shared_ptr<SceneData> data);
    static void FindRoot(SceneData& data);
    static void InitializeInOrder(SceneData& data);
    static bool InitializeNow(const std::shared_ptr<SceneData>& data);
    void MakeRoom();

    bool SwitchOn(SceneData& data);
    bool SwitchOff(SceneData& data);
    static bool Deactivate(SceneData& data);
    template <class F>
    Task<> DestroyScenes(F&& shouldDestroy);
    static bool IsSceneAvailable(const std::string& scene);

    // --- scenes_closeups.cpp
    Ref<ICloseupHandler> FindCloseupFrame(const std::string& id) const;
    bool ShowCloseup(const std::string& scene, const Ref<ICloseupHandler>& frame, const Func<bool, bool>& mayClose);
    void RemoveCloseup();

    // --- scenes_switching.cpp
    bool CameLastFrom(const std::string& scene) const;
    Task<bool> Switch(std::string scene);
    Task<> GoTo(std::string scene, std::shared_ptr<Promise<bool>> hasSwitched);
    Task<bool> Load(std::string scene);
    std::string ChangeTo(const std::string& scene);
    bool Show(const std::string& scene);
    Fade GetFade(const std::string& scene);

    LuaScriptHelper script_;
    std::shared_ptr<FadeScreen> fadeScreen_ = Make<FadeScreen>();
    std::vector<std::shared_ptr<SceneData>> scenes_;  // in loading order
    std::string current_;
    int64_t shown_ = 0;  // increased whenever a scene is loaded or shown

    std::vector<std::string> queue_;
    Task<bool> loading_;  // the latest one
    bool isLoading_ = false;
    size_t scenesDone_ = 0;                                         // of the queue
    float sceneProgress_ = 0, resourcesDone_ = 0, sceneParts_ = 0;  // the parts are the scene's file and its resources

    std::map<std::string, Ref<ICloseupHandler>> closeupFrames_;
    Ref<ICloseupHandler> defaultFrame_;
    std::optional<Closeup> closeup_;

    std::vector<std::string> cameFrom_;  // targets of SwitchSceneBackward(); the last one is next
    std::optional<std::string> target_;  // of the switch in progress
    Promise<> switched_;

    std::vector<std::vector<Ref<SceneBase>>> lostFocus_;
};

}  // namespace DeduzUrazod
