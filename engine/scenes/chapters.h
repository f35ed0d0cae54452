// Chapters are folders of scripts with scenes of their own. This game has none, so every answer is "none"; who needs the
// present chapter asks the service, and stores what belongs to no chapter under the name "".
#pragma once
#include <string>

namespace DeduzUrazod {

class IChaptersManager {
  public:
    virtual ~IChaptersManager() = default;
    virtual bool IsChapterLoaded() const = 0;
    virtual int CurChapterIndex() const = 0;  // -1: none
    virtual std::string CurChapterName() const = 0;
    virtual int GetIndexByName(const std::string& chapter) const = 0;
    virtual bool LoadChapter(const std::string& chapter) = 0;
    virtual bool LoadNextChapter() = 0;
};

class GameChaptersManager final : public IChaptersManager {
  public:
    bool IsChapterLoaded() const override { return false; }
    int CurChapterIndex() const override { return -1; }
    std::string CurChapterName() const override { return {}; }
    int GetIndexByName(const std::string&) const override { return -1; }
    bool LoadChapter(const std::string&) override { return false; }
    bool LoadNextChapter() override { return false; }
};

}  // namespace DeduzUrazod
