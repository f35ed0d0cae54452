// Manages the chapters of a game: the folders in Chapters/ that contain a _chapter.lua and whose name doesn't begin
// with "!". A game with chapters registers this class as its IChaptersManager.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/container.h"
#include "engine/extras/chapters/chapter.h"

namespace DeduzUrazod {

class ChaptersManager : public Owner, public IChaptersManager, public IDisposable {
  public:
    explicit ChaptersManager(const std::string& scriptsFolder = "Chapters", std::string scriptName = "_chapter.lua");
    void Dispose() override;

    bool IsChapterLoaded() const override { return chapter_ != nullptr; }
    Ref<IChapter> CurChapter() const override { return chapter_.get(); }
    int CurChapterIndex() const override { return index_; }
    std::string CurChapterName() const override { return GetNameByIndex(index_); }
    std::string CurLuaScriptsPath() const override;
    std::string ChaptersResFolder() const { return ResFolderOf(CurChapterName()); }  // texts of the current chapter
    LuaScriptHelper* CurChapterLuaContext() override { return chapter_ ? &chapter_->LuaHelper() : nullptr; }
    int GetIndexByName(const std::string& chapterName) const override;
    std::string GetNameByIndex(int index) const override;

    bool LoadChapter(const std::string& chapterName) override;
    bool LoadChapter(int index) override;
    bool LoadNextChapter() override;
    void DestroyCurChapter() override;
    void ClearChapterData(const std::string& chapterName) override;
    bool LocalizationLoad(const std::string& chapterName) override;
    void LocalizationDestroy(const std::string& chapterName) override;

  protected:
    // Makes the object of a chapter that has no class of its own.
    virtual std::shared_ptr<ChapterBase> NewChapter() { return Make<ChapterBase>(); }

  private:
    static std::string ResFolderOf(const std::string& chapterName) {
        return "Assets/GameData/_chapters/" + chapterName;
    }
    bool IsKnown(const std::string& chapterName) const;
    void OnUpdate();
    void OnLoaded();
    void DestroyChapter();
    std::shared_ptr<ChapterBase> MakeChapter(const std::string& name);

    struct Known {
        std::string name, folder;
    };
    std::string scriptName_;
    std::vector<Known> all_;
    int index_ = -1;
    bool isLoading_ = false;
    std::shared_ptr<ChapterBase> chapter_;
};

}  // namespace DeduzUrazod
