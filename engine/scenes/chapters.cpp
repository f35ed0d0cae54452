#include "engine/scenes/chapters.h"

#include "engine/core/container.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

std::string CurChapterName() {
    const auto chapters = Container::Find<IChaptersManager>();
    return chapters ? chapters->CurChapterName() : "";
}

void IChaptersManager::Describe() {
    Class<IChapter> chapter("DeduzUrazod.Chapters.IChapter");
    chapter.property("Name", &IChapter::Name);
    chapter.property("EntryCount", &IChapter::EntryCount);
    chapter.property("SceneViewArea", &IChapter::SceneViewArea);
    chapter.method("IsSceneCompleted", &IChapter::IsSceneCompleted);
    chapter.method("MarkSceneCompleted", &IChapter::MarkSceneCompleted);
    chapter.method("OnSceneSwitch", &IChapter::OnSceneSwitch);
    chapter.method("OnSceneOverlayOpen", &IChapter::OnSceneOverlayOpen);
    chapter.method("OnSceneOverlayClose", &IChapter::OnSceneOverlayClose);

    Class<IChaptersManager> c("DeduzUrazod.Chapters.IChaptersManager");
    c.property("OnChapterLoaded", &IChaptersManager::OnChapterLoaded);
    c.property("IsChapterLoaded", &IChaptersManager::IsChapterLoaded);
    c.property("CurChapter", &IChaptersManager::CurChapter);
    c.property("CurChapterIndex", &IChaptersManager::CurChapterIndex);
    c.property("CurChapterName", &IChaptersManager::CurChapterName);
    c.property("CurLuaScriptsPath", &IChaptersManager::CurLuaScriptsPath);
    c.method("GetIndexByName", &IChaptersManager::GetIndexByName);
    c.method("GetNameByIndex", &IChaptersManager::GetNameByIndex);
    c.method<bool(const std::string&)>("LoadChapter", &IChaptersManager::LoadChapter);
    c.method<bool(int)>("LoadChapter", &IChaptersManager::LoadChapter);
    c.method("LoadNextChapter", &IChaptersManager::LoadNextChapter);
    c.method("DestroyCurChapter", &IChaptersManager::DestroyCurChapter);
    c.method("ClearChapterData", &IChaptersManager::ClearChapterData);
}

}  // namespace DeduzUrazod
