// Chapters are folders of scripts with scenes of their own (engine/extras/chapters/). This game has no chapters, so every
// query returns "none", and values that belong to no chapter are stored under the chapter name "".
#pragma once
#include <string>

#include "platform/base/event.h"
#include "platform/base/math.h"

namespace DeduzUrazod {

class LuaScriptHelper;

class IChapter {
  public:
    virtual ~IChapter() = default;
    virtual const std::string& Name() const = 0;
    virtual int EntryCount() const = 0;  // how often it was loaded, over all sessions
    virtual Rect SceneViewArea() const = 0;
    // Completion is remembered only until the end of this run.
    virtual bool IsSceneCompleted(const std::string& scene) const = 0;
    virtual void MarkSceneCompleted(const std::string& scene) = 0;
    // These call the hooks of the same names in the chapter's script.
    virtual void OnSceneSwitch() = 0;
    virtual void OnSceneOverlayOpen() = 0;
    virtual void OnSceneOverlayClose() = 0;
};

class IChaptersManager {
  public:
    virtual ~IChaptersManager() = default;
    Event<Ref<IChapter>> OnChapterLoaded;

    virtual bool IsChapterLoaded() const = 0;  // also true while one is being loaded
    virtual Ref<IChapter> CurChapter() const { return {}; }
    virtual int CurChapterIndex() const { return -1; }  // -1: none
    virtual std::string CurChapterName() const { return {}; }
    virtual std::string CurLuaScriptsPath() const { return {}; }  // folder of its scripts
    virtual LuaScriptHelper* CurChapterLuaContext() { return nullptr; }
    virtual int GetIndexByName(const std::string&) const { return -1; }
    virtual std::string GetNameByIndex(int) const { return {}; }

    // Loading an unknown chapter logs an error and returns false.
    virtual bool LoadChapter(const std::string&) { return false; }
    virtual bool LoadChapter(int) { return false; }
    virtual bool LoadNextChapter() { return false; }
    virtual void DestroyCurChapter() {}                   // also destroys its scenes and closes all windows
    virtual void ClearChapterData(const std::string&) {}  // deletes the stored values of the chapter and its scenes
    // The texts of a chapter, which are loaded and deleted together with it.
    virtual bool LocalizationLoad(const std::string&) { return false; }
    virtual void LocalizationDestroy(const std::string&) {}
    static void Describe();
};

class GameChaptersManager final : public IChaptersManager {
  public:
    bool IsChapterLoaded() const override { return false; }
};

// Returns the chapter name under which scenes store their values.
std::string CurChapterName();

}  // namespace DeduzUrazod
