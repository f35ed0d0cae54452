#include "engine/services/sign_in/game_center.h"

#include <fmt/format.h>

#include "engine/core/app_global.h"
#include "engine/core/run_end.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

using Events::TavroEvent;
using Result = GameCenter::Result;

struct Kept : Owner {
    std::map<std::string, int64_t> scores;
    std::vector<std::shared_ptr<GameCenter::Achievement>> achievements;
    TavroEvent<Result> onAuthenticated, onLeaderboardsReset, onAchievementsSynced, onAchievementsReset;
    TavroEvent<Result, std::string, int64_t> onScore, onLeaderboardSynced;
    TavroEvent<Result, std::string, int> onProgress;
};
std::shared_ptr<Kept>& Instance() {
    static auto& instance = *new std::shared_ptr<Kept>;
    return instance;
}
Kept& All() {
    if (!Instance()) Instance() = Make<Kept>();
    return *Instance();
}
const AtRunEnd cleanup(RunEnd::AfterServices, &GameCenter::DestroyObject);

GameCenter::Achievement* Find(const std::string& id) {
    for (const auto& achievement : All().achievements)
        if (achievement->Id == id) return achievement.get();
    return nullptr;
}

int Percents(int progress) { return std::clamp(progress, 0, 100); }

std::string NameOf(Result result) { return EnumerationText(typeOf<Result>, static_cast<int>(result)); }

void RaiseScore(Result result, const std::string& id, int64_t best) {
    LogInfo(fmt::format("GameCenter: OnScoreSubmittedCallback {} {} {}", NameOf(result), id, best));
    All().onScore.Invoke(result, id, best);
}
void RaiseProgress(Result result, const std::string& id, int progress) {
    LogInfo(fmt::format("GameCenter: AchievementProgress {} {} {}", NameOf(result), id, progress));
    All().onProgress.Invoke(result, id, progress);
}

}  // namespace

void GameCenter::Initialize() { All(); }
void GameCenter::DestroyObject() { Instance() = nullptr; }

void GameCenter::RegisterLeaderboard(const std::string& leaderboardId) { All().scores.emplace(leaderboardId, 0); }

void GameCenter::ReportScore(int64_t hiScore, const std::string& leaderboardId) {
    const auto best = All().scores.find(leaderboardId);
    if (best == All().scores.end()) return RaiseScore(Result::Fail, leaderboardId, -1);
    if (hiScore <= best->second) return RaiseScore(Result::Cancel, leaderboardId, best->second);
    best->second = hiScore;
    if (!TheEnvironment().HasNetwork()) RaiseScore(Result::NoInternetConnection, leaderboardId, hiScore);
}

int64_t GameCenter::GetScore(const std::string& leaderboardId) {
    const auto best = All().scores.find(leaderboardId);
    return best == All().scores.end() ? -1 : best->second;
}

void GameCenter::RegisterAchievement(const std::string& id, const std::string& title, const std::string& description,
                                     int progress) {
    if (Find(id)) return;
    All().achievements.push_back(
        std::make_shared<Achievement>(Achievement{id, title, description, Percents(progress)}));
}

void GameCenter::ReportAchievementProgress(const std::string& id, int progress) {
    Achievement* achievement = Find(id);
    if (!achievement) return RaiseProgress(Result::Fail, id, progress);
    if (progress <= achievement->Progress) return RaiseProgress(Result::Cancel, id, progress);
    achievement->Progress = Percents(progress);
    RaiseProgress(Result::NoInternetConnection, id, progress);
}

int GameCenter::GetAchievementProgress(const std::string& id) {
    const Achievement* achievement = Find(id);
    return achievement ? achievement->Progress : -1;
}

const std::vector<std::shared_ptr<GameCenter::Achievement>>& GameCenter::Achievements() { return All().achievements; }

void GameCenter::SyncLeaderboard(const std::string& leaderboardId) {
    LogInfo(fmt::format("GameCenter: OnLeaderboardSyncedCallback {} {} {}", NameOf(Result::Cancel), leaderboardId, -1));
    All().onLeaderboardSynced.Invoke(Result::Cancel, leaderboardId, -1);
}
void GameCenter::SyncAchievements() {
    LogInfo(fmt::format("GameCenter: OnAchievementsSyncedCallback {}", NameOf(Result::Cancel)));
    All().onAchievementsSynced.Invoke(Result::Cancel);
}
void GameCenter::ResetLeaderboards() { All().onLeaderboardsReset.Invoke(Result::Fail); }
void GameCenter::ResetAchievements() { All().onAchievementsReset.Invoke(Result::Fail); }

Events::ITavroEvent<Result>& GameCenter::OnAuthenticated() { return All().onAuthenticated; }
Events::ITavroEvent<Result, std::string, int64_t>& GameCenter::OnScoreSubmitted() { return All().onScore; }
Events::ITavroEvent<Result, std::string, int64_t>& GameCenter::OnLeaderboardSynced() {
    return All().onLeaderboardSynced;
}
Events::ITavroEvent<Result>& GameCenter::OnLeaderboardsReset() { return All().onLeaderboardsReset; }
Events::ITavroEvent<Result, std::string, int>& GameCenter::OnAchievementProgress() { return All().onProgress; }
Events::ITavroEvent<Result>& GameCenter::OnAchievementsSynced() { return All().onAchievementsSynced; }
Events::ITavroEvent<Result>& GameCenter::OnAchievementsReset() { return All().onAchievementsReset; }

void GameCenter::Describe() {
    Enumeration<Result> result("DeduzUrazod.GameCenter.GameCenter.Result");
    result.value("Success", Result::Success);
    result.value("Fail", Result::Fail);
    result.value("NoInternetConnection", Result::NoInternetConnection);
    result.value("Cancel", Result::Cancel);
    Class<Achievement> achievement("DeduzUrazod.GameCenter.Achievement");
    achievement.property("Id", &Achievement::Id);
    achievement.property("Title", &Achievement::Title);
    achievement.property("Description", &Achievement::Description);
    achievement.property("Progress", &Achievement::Progress);

    Class<GameCenter> c("DeduzUrazod.GameCenter.GameCenter");
    c.staticMethod("Initialize", &GameCenter::Initialize);
    c.staticMethod("DestroyObject", &GameCenter::DestroyObject);
    c.staticMethod("Authenticate", &GameCenter::Authenticate);
    c.staticProperty("IsAuthenticated", &GameCenter::IsAuthenticated);
    c.staticProperty("IsAvailable", &GameCenter::IsAvailable);
    c.staticProperty("CurrentPlatform", +[] { return AppGlobal::Platform; });
    c.staticMethod("GetPlayerId", +[] { return std::optional<std::string>(); });
    c.staticMethod("HasPlayerId", &GameCenter::HasPlayerId);
    c.staticMethod("RegisterLeaderboard", &GameCenter::RegisterLeaderboard);
    c.staticMethod("ReportScore", &GameCenter::ReportScore);
    c.staticMethod("GetScore", &GameCenter::GetScore);
    c.staticMethod("RegisterAchievement", &GameCenter::RegisterAchievement);
    c.staticMethod("ReportAchievementProgress", &GameCenter::ReportAchievementProgress);
    c.staticMethod("ReportAchievement", &GameCenter::ReportAchievement);
    c.staticMethod("GetAchievementProgress", &GameCenter::GetAchievementProgress);
    c.staticProperty("Achievements", &GameCenter::Achievements);
    c.staticMethod("SyncLeaderboard", &GameCenter::SyncLeaderboard);
    c.staticMethod("SyncAchievements", &GameCenter::SyncAchievements);
    c.staticMethod("ResetLeaderboards", &GameCenter::ResetLeaderboards);
    c.staticMethod("ResetAchievements", &GameCenter::ResetAchievements);
    c.staticMethod("ShowLeaderboard", &GameCenter::ShowLeaderboard);
    c.staticMethod("ShowAchievements", &GameCenter::ShowAchievements);
    c.staticProperty("OnAuthenticated", &GameCenter::OnAuthenticated);
    c.staticProperty("OnScoreSubmitted", &GameCenter::OnScoreSubmitted);
    c.staticProperty("OnLeaderboardSynced", &GameCenter::OnLeaderboardSynced);
    c.staticProperty("OnLeaderboardsReset", &GameCenter::OnLeaderboardsReset);
    c.staticProperty("OnAchievementProgress", &GameCenter::OnAchievementProgress);
    c.staticProperty("OnAchievementsSynced", &GameCenter::OnAchievementsSynced);
    c.staticProperty("OnAchievementsReset", &GameCenter::OnAchievementsReset);
}

}  // namespace DeduzUrazod
