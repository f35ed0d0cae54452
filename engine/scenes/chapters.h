// Chapters are folders of scripts with scenes of their own (engine/chapters/). This game has none, so every answer is
// "none"; what belongs to no chapter is stored under the name "".
#pragma once
#include "platform/base/event.h"
#include "platform/base/math.h"

namespace DeduzUrazod {

class IChapter {
  public:
    virtual ~IChapter() = default;
    virtual const std::string& Name() const = 0;
    virtual int EntryCount() const = 0;  // how often it was loaded, in all sessions
    virtual Rect SceneViewArea() const = 0;
    // Only in this run.
    virtual bool IsSceneCompleted(const std::string& scene) const = 0;
    virtual void MarkSceneCompleted(const std::string& scene) = 0;
    // Its script hears of them.
    virtual void OnSceneSwitch() = 0;
    virtual void OnSceneOverlayOpen() = 0;
    virtual void OnSceneOverlayClose() = 0;
};

class IChaptersManager {
  public:
    virtual ~IChaptersManager() = default;
    Event<Ref<IChapter>> OnChapterLoaded;

    virtual bool IsChapterLoaded() const = 0;  // or is being loaded
    virtual Ref<IChapter> CurChapter() const { return {}; }
    virtual int CurChapterIndex() const { return -1; }  // -1: none
    virtual std::string CurChapterName() const { return {}; }
    virtual std::string CurLuaScriptsPath() const { return {}; }  // its folder of scripts
    virtual int GetIndexByName(const std::string&) const { return -1; }
    virtual std::string GetNameByIndex(int) const { return {}; }

    // False, with an error line, when there is no such chapter.
    virtual bool LoadChapter(const std::string&) { return false; }
    virtual bool LoadChapter(int) { return false; }
    virtual bool LoadNextChapter() { return false; }
    virtual void DestroyCurChapter() {}                   // with its scenes, and all windows
    virtual void ClearChapterData(const std::string&) {}  // what is stored of it and its scenes
    static void Describe();
};

class GameChaptersManager final : public IChaptersManager {
  public:
    bool IsChapterLoaded() const override { return false; }
};

// The name under which scenes store their values.
std::string CurChapterName();

}  // namespace DeduzUrazod
