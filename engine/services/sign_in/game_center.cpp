#include "engine/services/sign_in/game_center.h"

#include "platform/outside/outside.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

struct Kept {
    std::map<std::string, int64_t> scores;
    std::vector<GameCenter::Achievement> achievements;
    Event<GameCenter::Result, std::string, int64_t> onScore;
    Event<GameCenter::Result, std::string, int> onProgress;
};
Kept& All() {
    static Kept& kept = *new Kept;
    return kept;
}

GameCenter::Achievement* Find(const std::string& id) {
    const auto found = std::ranges::find(All().achievements, id, &GameCenter::Achievement::Id);
    return found == All().achievements.end() ? nullptr : &*found;
}

int Percents(int progress) { return std::clamp(progress, 0, 100); }

}  // namespace

void GameCenter::RegisterLeaderboard(const std::string& leaderboardId) { All().scores.emplace(leaderboardId, 0); }

void GameCenter::ReportScore(int64_t hiScore, const std::string& leaderboardId) {
    const auto best = All().scores.find(leaderboardId);
    if (best == All().scores.end()) return All().onScore.Raise(Result::Fail, leaderboardId, -1);
    if (hiScore <= best->second) return All().onScore.Raise(Result::Cancel, leaderboardId, best->second);
    best->second = hiScore;
    if (!TheOutside().HasNetwork()) All().onScore.Raise(Result::NoInternetConnection, leaderboardId, hiScore);
}

int64_t GameCenter::GetScore(const std::string& leaderboardId) {
    const auto best = All().scores.find(leaderboardId);
    return best == All().scores.end() ? -1 : best->second;
}

void GameCenter::RegisterAchievement(const std::string& id, const std::string& title, const std::string& description,
                                     int progress) {
    if (!Find(id)) All().achievements.push_back({id, title, description, Percents(progress)});
}

void GameCenter::ReportAchievementProgress(const std::string& id, int progress) {
    Achievement* achievement = Find(id);
    if (!achievement) return All().onProgress.Raise(Result::Fail, id, progress);
    if (progress <= achievement->Progress) return All().onProgress.Raise(Result::Cancel, id, progress);
    achievement->Progress = Percents(progress);
    All().onProgress.Raise(Result::NoInternetConnection, id, progress);
}

int GameCenter::GetAchievementProgress(const std::string& id) {
    const Achievement* achievement = Find(id);
    return achievement ? achievement->Progress : -1;
}

const std::vector<GameCenter::Achievement>& GameCenter::Achievements() { return All().achievements; }
Event<GameCenter::Result, std::string, int64_t>& GameCenter::OnScoreSubmitted() { return All().onScore; }
Event<GameCenter::Result, std::string, int>& GameCenter::OnAchievementProgress() { return All().onProgress; }

void GameCenter::Describe() {
    Class<GameCenter> c("DeduzUrazod.GameCenter.GameCenter");
    c.staticMethod("RegisterLeaderboard", &GameCenter::RegisterLeaderboard);
    c.staticMethod("ReportScore", &GameCenter::ReportScore);
    c.staticMethod("GetScore", &GameCenter::GetScore);
    c.staticMethod("RegisterAchievement", &GameCenter::RegisterAchievement);
    c.staticMethod("ReportAchievementProgress", &GameCenter::ReportAchievementProgress);
    c.staticMethod("ReportAchievement", &GameCenter::ReportAchievement);
    c.staticMethod("GetAchievementProgress", &GameCenter::GetAchievementProgress);
}

}  // namespace DeduzUrazod
