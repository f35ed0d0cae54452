/*
 * Offers leaderboards and achievements through static functions that forward to one platform
 * object. That object exists between Initialize and DestroyObject; outside of this span, commands
 * do nothing and queries return false, -1 or something empty. The platform here keeps scores and
 * progress in memory and answers through the static callbacks of GameCenter, which log the result
 * and raise the matching event. The events live beside the platform and not in it, so listeners
 * can subscribe before Initialize and stay subscribed when the platform is replaced.
 */
#include "engine/services/sign_in/game_center.h"

#include "engine/core/run_end.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

using Events::TavroEvent;
using Result = GameCenter::Result;

std::string NameOf(Result result) { return EnumerationText(typeOf<Result>, static_cast<int>(result)); }

// A platform without an account or a server: nobody is ever authenticated, and no callback reports
// Success. Scores and progress last as long as this object, so the game has to register them again
// after each Initialize.
class GameCenterGoogle final : public IGameCenterPlatform {
  public:
    std::optional<std::string> PlayerId() const override { return {}; }
    // The return type needs its namespace because the method's own name hides the type inside the
    // class. In Platform::Google the lookup before the colons skips functions, so the short form
    // works there.
    DeduzUrazod::Platform Platform() const override { return Platform::Google; }
    void Initialize() override {}
    void DestroyObject() override {}
    bool IsAuthenticated() const override { return false; }
    void Authenticate() override {}

    // Registering an id again changes nothing, so a best score is kept. As the score starts at 0,
    // a first report has to be above 0 to count.
    void RegisterLeaderboard(const std::string& id) override { scores_.emplace(id, 0); }
    void ResetLeaderboards() override { GameCenter::OnLeaderboardsResetCallback(Result::Fail); }
    // No score is fetched, and -1 stands for that.
    void SyncLeaderboard(const std::string& id) override {
        GameCenter::OnLeaderboardSyncedCallback(Result::Cancel, id, -1);
    }
    bool ShowLeaderboard(const std::string&) override { return false; }
    // Accepts only a score above the best so far. With a best of 50, a report of 40 or 50 is
    // answered with Cancel and 50, while 60 becomes the new best. An id that wasn't registered
    // gives Fail and -1.
    void ReportScore(int64_t hiScore, const std::string& id) override {
        const auto best = scores_.find(id);
        if (best == scores_.end()) return GameCenter::OnScoreSubmittedCallback(Result::Fail, id, -1);
        if (hiScore <= best->second) return GameCenter::OnScoreSubmittedCallback(Result::Cancel, id, best->second);
        best->second = hiScore;
        // The new best is already kept at this point, whether there is a network or not. With a
        // network the method ends without a callback, so callers can't wait for one.
        if (!TheEnvironment().HasNetwork())
            GameCenter::OnScoreSubmittedCallback(Result::NoInternetConnection, id, hiScore);
    }
    // Tells an unknown leaderboard, -1, from one without a score yet, 0.
    int64_t GetScore(const std::string& id) const override {
        const auto best = scores_.find(id);
        return best == scores_.end() ? -1 : best->second;
    }

    // The list is copied but its entries are shared, so a caller who keeps it sees later progress
    // in them.
    GameCenter::AchievementList Achievements() const override { return achievements_; }
    void RegisterAchievement(const std::string& id, const std::string& title, const std::string& description,
                             int progress) override {
        // The first registration wins: a second one with the same id changes neither the texts nor
        // the progress.
        if (Find(id)) return;
        achievements_.push_back(std::make_shared<GameCenter::Achievement>(
            GameCenter::Achievement{id, title, description, std::clamp(progress, 0, 100)}));
    }
    void ResetAchievements() override { GameCenter::OnAchievementsResetCallback(Result::Fail); }
    void SyncAchievements() override { GameCenter::OnAchievementsSyncedCallback(Result::Cancel); }
    bool ShowAchievements() override { return false; }
    // Progress can only grow. From 30, a report of 20 or 30 is answered with Cancel, and 60 is
    // kept. An unknown id gives Fail.
    void ReportAchievementProgress(const std::string& id, int progress) override {
        GameCenter::Achievement* achievement = Find(id);
        if (!achievement) return GameCenter::OnAchievementProgressCallback(Result::Fail, id, progress);
        if (progress <= achievement->Progress)
            return GameCenter::OnAchievementProgressCallback(Result::Cancel, id, progress);
        // Limited to 100 when stored: a report of 120 over 40 leaves 100. The progress is kept
        // although the callback below says NoInternetConnection.
        achievement->Progress = std::clamp(progress, 0, 100);
        GameCenter::OnAchievementProgressCallback(Result::NoInternetConnection, id, progress);
    }
    // Completing an achievement is a report of 100, so doing it twice gives Cancel the second
    // time.
    void ReportAchievement(const std::string& id) override { ReportAchievementProgress(id, 100); }
    // Returns -1 for an unknown id, since 0 is a valid progress.
    int GetAchievementProgress(const std::string& id) const override {
        const GameCenter::Achievement* achievement = Find(id);
        return achievement ? achievement->Progress : -1;
    }

  private:
    // Can return a changeable entry from a const method because the list holds pointers, and its
    // constness doesn't extend to what they point to. The entry stays in place when the list
    // grows.
    GameCenter::Achievement* Find(const std::string& id) const {
        const auto found = std::ranges::find(achievements_, id, &GameCenter::Achievement::Id);
        return found == achievements_.end() ? nullptr : found->get();
    }
    std::map<std::string, int64_t> scores_;
    GameCenter::AchievementList achievements_;
};

// Holds the events that the accessors of GameCenter hand out by reference.
struct Listeners : Owner {
    TavroEvent<Result> onAuthenticated, onLeaderboardsReset, onAchievementsSynced, onAchievementsReset;
    TavroEvent<Result, std::string, int64_t> onScore, onLeaderboardSynced;
    TavroEvent<Result, std::string, int> onProgress;
};

// The state behind the static functions. A new value has no platform but does have listeners, so
// the accessors of the events never need a null check.
struct Kept {
    std::shared_ptr<IGameCenterPlatform> platform;  // null until Initialize()
    std::shared_ptr<Listeners> listeners = Make<Listeners>();
};
Kept& All() {
    // Created at the first call and never deleted, so it doesn't depend on the order in which
    // static objects are set up or destroyed.
    static Kept& all = *new Kept;
    return all;
}
// The platform goes first, while the listeners still exist, in case it raises an event as it ends.
// The assignment then puts fresh listeners in place, which drops all subscriptions; a reference to
// an event from before mustn't be used after that.
const AtRunEnd cleanup(RunEnd::AfterServices, [] {
    GameCenter::DestroyObject();
    All() = {};
});

}  // namespace

// A second call is logged as an error but still replaces the platform, so leaderboards and
// achievements start out empty again.
void GameCenter::Initialize() {
    if (All().platform) LogError("GameCenter: Re-initialize!");
    All().platform = std::make_shared<GameCenterGoogle>();
    All().platform->Initialize();
}

void GameCenter::DestroyObject() {
    // The pointer is cleared before the platform is told, so a call that comes back from there
    // finds no platform. The local copy keeps the object alive until then, and a second call does
    // nothing.
    if (const auto platform = std::exchange(All().platform, nullptr)) platform->DestroyObject();
}

std::optional<Platform> GameCenter::CurrentPlatform() {
    return All().platform ? std::optional(All().platform->Platform()) : std::nullopt;
}

// If the player is already authenticated, or there is no platform, nothing is started. Callers
// should look at IsAuthenticated() too and not just wait for the event.
void GameCenter::Authenticate() {
    if (All().platform && !IsAuthenticated()) All().platform->Authenticate();
}
bool GameCenter::IsAuthenticated() { return All().platform && All().platform->IsAuthenticated(); }
std::optional<std::string> GameCenter::GetPlayerId() {
    return All().platform ? All().platform->PlayerId() : std::nullopt;
}

// Has an effect only after Initialize(), as the platform holds the registrations. One made earlier
// is dropped, and later reports for that id fail.
void GameCenter::RegisterLeaderboard(const std::string& leaderboardId) {
    if (All().platform) All().platform->RegisterLeaderboard(leaderboardId);
}
// Without a platform the score is lost and no callback comes.
void GameCenter::ReportScore(int64_t hiScore, const std::string& leaderboardId) {
    if (All().platform) All().platform->ReportScore(hiScore, leaderboardId);
}
// Here -1 can mean either that there is no platform or that the leaderboard isn't registered.
int64_t GameCenter::GetScore(const std::string& leaderboardId) {
    return All().platform ? All().platform->GetScore(leaderboardId) : -1;
}
void GameCenter::SyncLeaderboard(const std::string& leaderboardId) {
    if (All().platform) All().platform->SyncLeaderboard(leaderboardId);
}
void GameCenter::ResetLeaderboards() {
    if (All().platform) All().platform->ResetLeaderboards();
}
// Returns false if nothing was shown, which includes the case without a platform.
bool GameCenter::ShowLeaderboard(const std::string& leaderboardId) {
    return All().platform && All().platform->ShowLeaderboard(leaderboardId);
}

void GameCenter::RegisterAchievement(const std::string& id, const std::string& title, const std::string& description,
                                     int progress) {
    if (All().platform) All().platform->RegisterAchievement(id, title, description, progress);
}
// Goes by the platform's rules: progress that isn't higher than before is refused through the
// callback.
void GameCenter::ReportAchievementProgress(const std::string& id, int progress) {
    if (All().platform) All().platform->ReportAchievementProgress(id, progress);
}
void GameCenter::ReportAchievement(const std::string& id) {
    if (All().platform) All().platform->ReportAchievement(id);
}
int GameCenter::GetAchievementProgress(const std::string& id) {
    return All().platform ? All().platform->GetAchievementProgress(id) : -1;
}
// Without a platform the list is empty, so callers can loop over it without a check.
GameCenter::AchievementList GameCenter::Achievements() {
    return All().platform ? All().platform->Achievements() : AchievementList();
}
void GameCenter::SyncAchievements() {
    if (All().platform) All().platform->SyncAchievements();
}
void GameCenter::ResetAchievements() {
    if (All().platform) All().platform->ResetAchievements();
}
bool GameCenter::ShowAchievements() { return All().platform && All().platform->ShowAchievements(); }

// These accessors don't need a platform, so listeners can subscribe before Initialize() and not
// miss its first events.
Events::ITavroEvent<Result>& GameCenter::OnAuthenticated() { return All().listeners->onAuthenticated; }
Events::ITavroEvent<Result, std::string, int64_t>& GameCenter::OnScoreSubmitted() { return All().listeners->onScore; }
Events::ITavroEvent<Result, std::string, int64_t>& GameCenter::OnLeaderboardSynced() {
    return All().listeners->onLeaderboardSynced;
}
Events::ITavroEvent<Result>& GameCenter::OnLeaderboardsReset() { return All().listeners->onLeaderboardsReset; }
Events::ITavroEvent<Result, std::string, int>& GameCenter::OnAchievementProgress() {
    return All().listeners->onProgress;
}
Events::ITavroEvent<Result>& GameCenter::OnAchievementsSynced() { return All().listeners->onAchievementsSynced; }
Events::ITavroEvent<Result>& GameCenter::OnAchievementsReset() { return All().listeners->onAchievementsReset; }

// The callbacks are the way back from the platform: they log and then raise the event. On success
// the id is read from the platform again, and a missing one is logged as empty text.
void GameCenter::OnAuthenticatedCallback(Result result) {
    if (result == Result::Success)
        LogInfo("GameCenter: Player ID: {}", GetPlayerId().value_or(""));
    else
        LogInfo("GameCenter: Authenticate result: {}", NameOf(result));
    OnAuthenticated().Invoke(result);
}
// The meaning of best depends on the result: the earlier best with Cancel, the newly kept score
// with NoInternetConnection, and -1 with Fail.
void GameCenter::OnScoreSubmittedCallback(Result result, const std::string& leaderboardId, int64_t best) {
    LogInfo("GameCenter: OnScoreSubmittedCallback {} {} {}", NameOf(result), leaderboardId, best);
    OnScoreSubmitted().Invoke(result, leaderboardId, best);
}
// Passes the score on to listeners without storing it, so GetScore() doesn't change.
void GameCenter::OnLeaderboardSyncedCallback(Result result, const std::string& leaderboardId, int64_t score) {
    LogInfo("GameCenter: OnLeaderboardSyncedCallback {} {} {}", NameOf(result), leaderboardId, score);
    OnLeaderboardSynced().Invoke(result, leaderboardId, score);
}
// The progress is the one that was reported, also when it was refused; GetAchievementProgress()
// gives the one that is kept.
void GameCenter::OnAchievementProgressCallback(Result result, const std::string& id, int progress) {
    LogInfo("GameCenter: AchievementProgress {} {} {}", NameOf(result), id, progress);
    OnAchievementProgress().Invoke(result, id, progress);
}
void GameCenter::OnAchievementsSyncedCallback(Result result) {
    LogInfo("GameCenter: OnAchievementsSyncedCallback {}", NameOf(result));
    OnAchievementsSynced().Invoke(result);
}

// The callbacks are left out, so scripts can report and listen but can't raise a result
// themselves.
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
    c.staticProperty("CurrentPlatform", &GameCenter::CurrentPlatform);
    c.staticMethod("GetPlayerId", &GameCenter::GetPlayerId);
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
