/*
 * Keeps the list of playable chapters and at most one current chapter. LoadChapter ends the old
 * chapter, loads the new one's texts, creates its object and starts its loading; OnLoaded
 * completes the switch. Until then isLoading_ holds back the updates that come from the
 * application. The texts to remove are found through index_, so it must keep pointing to the old
 * chapter until that one is destroyed.
 */
#include "engine/extras/chapters/chapters_manager.h"

#include "engine/core/app_main.h"
#include "engine/database/data_access.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/scripting/lua_app_script.h"
#include "engine/texts/locale_manager.h"
#include "engine/ui/windows/windows_manager.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

// The stored name gets its slash here, so folder + scriptName_ forms a path: "Chapters/a" gives
// "Chapters/a/_chapter.lua".
ChaptersManager::ChaptersManager(const std::string& scriptsFolder, std::string scriptName)
    : scriptName_("/" + std::move(scriptName)) {
    const auto files = Container::Get<ILuaFileSystem>();
    for (const std::string& folder : files->GetDirectories(scriptsFolder)) {
        const std::string name = files->GetDirectoryName(folder);
        if (!name.starts_with('!') && files->FileExists(folder + scriptName_)) all_.push_back({name, folder});
    }
    // Without an application object the list is still built, but OnUpdate isn't subscribed.
    if (const auto app = Container::Find<IAppMain>())
        app->OnUpdateEvent().AddListener({*this, &ChaptersManager::OnUpdate});
}

void ChaptersManager::Dispose() {
    if (chapter_) chapter_->OnDestroy();
    chapter_ = nullptr;
}

void ChaptersManager::OnUpdate() {
    if (chapter_ && !isLoading_) chapter_->OnUpdate();
}

// --- List of chapters

std::string ChaptersManager::CurLuaScriptsPath() const { return index_ < 0 ? "" : all_[index_].folder; }

// An index out of range gives an empty name, so -1, the index before the first load, is a valid
// argument.
std::string ChaptersManager::GetNameByIndex(int index) const {
    return index >= 0 && index < std::ssize(all_) ? all_[index].name : "";
}

int ChaptersManager::GetIndexByName(const std::string& chapterName) const {
    const auto found = std::ranges::find(all_, chapterName, &Known::name);
    return found == all_.end() ? -1 : static_cast<int>(found - all_.begin());
}

bool ChaptersManager::IsKnown(const std::string& chapterName) const {
    if (GetIndexByName(chapterName) >= 0) return true;
    LogError("ChaptersManager: There is no chapter with name: {}", chapterName);
    return false;
}

// --- Loading

bool ChaptersManager::LoadChapter(const std::string& chapterName) {
    return IsKnown(chapterName) && LoadChapter(GetIndexByName(chapterName));
}

bool ChaptersManager::LoadNextChapter() {
    // With three chapters, index_ 1 loads chapter 2, while index_ 2 fails because 2 + 1 is not
    // below 3.
    if (index_ >= 0 && index_ + 1 < std::ssize(all_)) return LoadChapter(index_ + 1);
    LogError("ChaptersManager: Couldn't load next chapter because current chapter {}",
             index_ < 0 ? "never been loaded!" : "is the last one!");
    return false;
}

bool ChaptersManager::LoadChapter(int index) {
    if (index < 0 || index >= std::ssize(all_)) {
        LogError("ChaptersManager: There is no chapter with index: {}", index);
        return false;
    }
    // Set before Initialize, since OnUpdate must not reach a chapter whose scenes are still
    // loading.
    isLoading_ = true;
    DestroyChapter();
    // Changed after DestroyChapter, which removes the texts by the name at the old index.
    index_ = index;
    const auto& [name, folder] = all_[index];
    LocalizationLoad(name);
    // Stored before Initialize, so that CurChapter() already returns the chapter while its script
    // runs.
    chapter_ = MakeChapter(name);
    chapter_->Initialize(name, folder + scriptName_, Action<>(*this, &ChaptersManager::OnLoaded));
    return true;
}

std::shared_ptr<ChapterBase> ChaptersManager::MakeChapter(const std::string& name) {
    const Type* own = FindType(name);
    // The result shares ownership with what WrapOwner returns but points to the ChapterBase.
    if (auto* created = own ? NewObject<ChapterBase>(*own) : nullptr) return {WrapOwner(created), created};
    if (own)
        LogError("ChaptersManager: The class '{}' of chapter '{}' isn't derived from ChapterBase", TypeName(*own),
                 name);
    return NewChapter();
}

// LoadScenes calls this before OnChapterStart, so listeners and the app script hear of the chapter
// before its own extern_OnStart runs.
void ChaptersManager::OnLoaded() {
    isLoading_ = false;
    OnChapterLoaded.Raise(CurChapter());
    LuaAppScriptReflection::Call("extern_OnChapterLoaded", CurChapter());
}

bool ChaptersManager::LocalizationLoad(const std::string& chapterName) {
    auto* texts = LocaleManager::Instance();
    return texts && texts->LoadStrings(ResFolderOf(chapterName) + "/locale", chapterName);
}

// --- Unloading

void ChaptersManager::LocalizationDestroy(const std::string& chapterName) {
    auto* texts = LocaleManager::Instance();
    if (texts && texts->IsGroupExists(chapterName)) texts->DeleteGroup(chapterName);
}

void ChaptersManager::DestroyChapter() {
    if (chapter_) {
        LocalizationDestroy(CurChapterName());
        Dispose();
    }
    // Windows and scenes are cleaned up even if no chapter is loaded.
    if (const auto windows = Container::Find<IWindowsManager>()) windows->DestroyAllWindows();
    const auto scenes = Container::Get<IScenesManager>();
    scenes->DestroyChapterScenes().RunDetached();
    scenes->RestoreScenesState();
}

void ChaptersManager::DestroyCurChapter() {
    DestroyChapter();
    index_ = -1;
}

void ChaptersManager::ClearChapterData(const std::string& chapterName) {
    // An unknown name is logged and clears nothing.
    if (!IsKnown(chapterName)) return;
    DataAccess::SceneClearChapter(chapterName);
    DataAccess::ChapterValueClearChapter(chapterName);
}

}  // namespace DeduzUrazod
