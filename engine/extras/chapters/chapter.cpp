/*
 * Runs one chapter from its script: Initialize loads the script, lets it queue scenes and starts
 * LoadScenes as a detached task, which reports back when loading ends. The script is told of the
 * stages through its extern_ functions. The entry count is read from the stored chapter values at
 * the start and written back after loading.
 */
#include "engine/extras/chapters/chapter.h"

#include "engine/core/app_global.h"
#include "engine/core/container.h"
#include "engine/database/data_access.h"
#include "engine/scenes/scenes_manager.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

constexpr const char* entryCount = "entryCount";

}  // namespace

void ChapterBase::Initialize(const std::string& name, const std::string& luaScriptPath, Action<> onFinish) {
    name_ = name;
    entryCount_ = DataAccess::ChapterValueGetAs(name_, entryCount, 0);
    script_.LoadScript(luaScriptPath, this);
    // The queue has to be filled before LoadScenes starts loading it.
    SetupLoadingQueue();
    OnLoadingBegin();
    LoadScenes(std::move(onFinish)).RunDetached();
    script_.CallFunction("extern_OnInit");
}

Task<> ChapterBase::LoadScenes(Action<> onFinish) {
    const auto scenes = Container::Get<IScenesManager>();
    const Task<bool> loading = scenes->StartLoading(LoadingScreenType());
    if (loading.State() || scenes->IsLoading())
        co_await loading;
    else
        co_await NextFrame();  // there is nothing to load, but extern_OnInit comes first
    script_.CallFunction("extern_OnLoadingEnd");
    onFinish();
    OnChapterStart();
    // Counted last, so onFinish and extern_OnStart still see the number of earlier entries: 0 the
    // first time, then 1.
    DataAccess::ChapterValueSet(name_, entryCount, ++entryCount_);
}

Rect ChapterBase::SceneViewArea() const { return {0, 0, AppGlobal::ScreenAspectRatio(), 1}; }

void ChapterBase::MarkSceneCompleted(const std::string& scene) {
    if (!completed_.insert(scene).second)
        LogWarning(this, "ChapterBase: Scene '{}' already marked as completed", scene);
}

void ChapterBase::Describe() {
    Class<ChapterBase> c("DeduzUrazod.Chapters.ChapterBase");
    c.bases<Owner, IChapter>();
    c.property("LuaHelper", &ChapterBase::LuaHelper);
}

}  // namespace DeduzUrazod
