/*
 * Gives scripts access to chapters and tells C++ code the name of the current one. Only the
 * abstract interfaces are described, so scripts use the same functions whichever manager is in
 * place. An empty name means "none" in C++ and is turned into nil on its way to scripts.
 */
#include "engine/scenes/chapters.h"

#include "engine/core/container.h"
#include "engine/scripting/lua_script_helper.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

std::string CurChapterName() {
    // Without a registered manager the result is "", the same as when no chapter is loaded, so
    // callers need no separate case.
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

    // Scripts receive nil for missing names.
    using Name = std::optional<std::string>;
    // In Lua an empty string counts as true, so only nil lets a script test a name with a plain
    // "if". Being static, it can be used in the lambdas below without a capture, which their
    // conversion to function pointers forbids.
    static constexpr auto orNil = [](std::string name) { return name.empty() ? Name() : Name(std::move(name)); };
    Class<IChaptersManager> c("DeduzUrazod.Chapters.IChaptersManager");
    c.property("OnChapterLoaded", &IChaptersManager::OnChapterLoaded);
    c.property("IsChapterLoaded", &IChaptersManager::IsChapterLoaded);
    c.property("CurChapter", &IChaptersManager::CurChapter);
    c.property("CurChapterIndex", &IChaptersManager::CurChapterIndex);
    c.property("CurChapterName", +[](IChaptersManager& all) { return orNil(all.CurChapterName()); });
    c.property("CurLuaScriptsPath", +[](IChaptersManager& all) { return orNil(all.CurLuaScriptsPath()); });
    c.property("CurChapterLuaContext", &IChaptersManager::CurChapterLuaContext);
    c.method("GetIndexByName", &IChaptersManager::GetIndexByName);
    c.method("GetNameByIndex", +[](IChaptersManager& all, int index) { return orNil(all.GetNameByIndex(index)); });
    // LoadChapter is overloaded, so the signature must be spelled out to choose which address is
    // taken.
    c.method<bool(const std::string&)>("LoadChapter", &IChaptersManager::LoadChapter);
    c.method<bool(int)>("LoadChapter", &IChaptersManager::LoadChapter);
    c.method("LoadNextChapter", &IChaptersManager::LoadNextChapter);
    c.method("DestroyCurChapter", &IChaptersManager::DestroyCurChapter);
    c.method("ClearChapterData", &IChaptersManager::ClearChapterData);
    c.method("LocalizationLoad", &IChaptersManager::LocalizationLoad);
    c.method("LocalizationDestroy", &IChaptersManager::LocalizationDestroy);
}

}  // namespace DeduzUrazod
