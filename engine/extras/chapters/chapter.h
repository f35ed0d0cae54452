// A chapter that is being played. Its script Chapters/NAME/_chapter.lua accesses it as `this` and may define
//   extern_SetupLoadingQueue()                    adds the scenes to be loaded: IScenesManager:AddSceneToQueue
//   extern_OnLoadingBegin(), extern_OnLoadingEnd(), extern_OnStart()
//   extern_OnInit(), extern_OnUpdate()
//   extern_OnSceneSwitch(), extern_OnSceneOverlayOpen(), extern_OnSceneOverlayClose()
// A game may have its own class for a chapter, derived from this one and described under the chapter's name.
#pragma once
#include <set>
#include <string>

#include "engine/core/loading_screens.h"
#include "engine/scenes/chapters.h"
#include "engine/scripting/lua_script_helper.h"

namespace DeduzUrazod {

class ChapterBase : public Owner, public IChapter {
  public:
    // Loads the chapter's script, then its scenes, and calls `onFinish` when they are loaded.
    void Initialize(const std::string& name, const std::string& luaScriptPath, Action<> onFinish);
    virtual void OnUpdate() { script_.CallCachedFunction("extern_OnUpdate"); }  // once its scenes are loaded
    virtual void OnDestroy() { script_.Dispose(); }
    LuaScriptHelper& LuaHelper() { return script_; }

    const std::string& Name() const override { return name_; }
    int EntryCount() const override { return entryCount_; }
    Rect SceneViewArea() const override;
    bool IsSceneCompleted(const std::string& scene) const override { return completed_.contains(scene); }
    void MarkSceneCompleted(const std::string& scene) override;
    void OnSceneSwitch() override { script_.CallFunction("extern_OnSceneSwitch"); }
    void OnSceneOverlayOpen() override { script_.CallFunction("extern_OnSceneOverlayOpen"); }
    void OnSceneOverlayClose() override { script_.CallFunction("extern_OnSceneOverlayClose"); }
    static void Describe();

  protected:
    virtual DeduzUrazod::LoadingScreenType LoadingScreenType() const { return LoadingScreenType::Progress; }
    // These call the functions of the script.
    virtual void SetupLoadingQueue() { script_.CallFunction("extern_SetupLoadingQueue"); }
    virtual void OnLoadingBegin() { script_.CallFunction("extern_OnLoadingBegin"); }
    virtual void OnChapterStart() { script_.CallFunction("extern_OnStart"); }

  private:
    Task<> LoadScenes(Action<> onFinish);

    std::string name_;
    int entryCount_ = 0;
    LuaScriptHelper script_;
    std::set<std::string> completed_;
};

}  // namespace DeduzUrazod
