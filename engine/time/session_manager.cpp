/*
 * Keeps one session record in the preferences and measures active time as the sum of finished
 * periods plus the running one. The constructor continues the stored session or begins the next,
 * and then Pause and Resume alternate, with stopTime telling which of the two states holds. A
 * session begun in the constructor is only noted, because nobody can listen yet, and is reported
 * by SendPendingEvents; one begun in Resume is reported at once.
 */
#include "engine/time/session_manager.h"

#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/types/persisted_json.h"

namespace DeduzUrazod {
namespace {

const VortaLog log = LogManager::GetLogger("SessionManager");

struct SessionModel {
    int64_t startTime = 0;
    int64_t preStartTime = 0;  // start of the current or last active period
    int64_t stopTime = 0;      // 0 while the session is active
    int64_t id = 0;            // 0 before the first session
    int64_t duration = 0;      // active time up to the last pause
};

// Milliseconds since 1970; fractions are cut off.
int64_t Now() { return (TheEnvironment().UtcNow() - DateTime::FromUnix(0)).ticks / (TimeSpan::TicksPerSecond / 1000); }

class SessionManager final : public Owner, public ISessionManager, public IDisposable {
  public:
    SessionManager(int timeOutSeconds, Preferences& preferences)
        : timeOut_(int64_t{timeOutSeconds} * 1000), model_(InPreference(preferences, "session_manager_data")) {
        if (model_->id == 0) {
            BeginNext();
            // Must follow BeginNext, which clears isFirst_.
            isFirst_ = hasPendingEvent_ = true;
        } else if (model_->stopTime == 0) {
            // The app was killed during the session. The time played since its last pause is unknown.
            log.Warning("Resume. Session Pause was not called.");
            // No pause can be measured without a stop time, so the same session goes on with its
            // stored duration, and only time from now on is added.
            model_->preStartTime = Now();
        } else {
            hasPendingEvent_ = EndPause();
        }
        // A session that has just begun has no duration yet, so this reports continued ones only.
        if (model_->duration != 0) log.Info("Session [{}]. Duration {} sec.", model_->id, DurationText());
    }

    void SendPendingEvents() override {
        // The flag is cleared before the event is raised, so repeated calls, even from a listener,
        // don't report the session twice.
        if (!std::exchange(hasPendingEvent_, false)) return;
        log.Info("Send pending event");
        onNewSession_.Invoke();
    }
    Events::ITavroEvent<>& OnNewSession() override { return onNewSession_; }
    int64_t SessionNumber() const override { return model_->id; }
    bool FirstSession() const override { return isFirst_; }
    int64_t StartTime() const override { return model_->startTime; }
    // With 60,000 ms stored and the current period begun 30,000 ms ago, this gives 90,000; after a
    // Pause the stored duration already includes that period.
    int64_t SessionTime() const override { return model_->duration + (model_->stopTime ? 0 : ActivePeriod()); }

    void Pause() override {
        // A second Pause is ignored. Otherwise the same period would be added twice, and the later
        // stop time would shorten the measured pause. Dispose relies on this when the session is
        // already paused.
        if (model_->stopTime != 0) return;
        model_->duration += ActivePeriod();
        model_->stopTime = Now();
        model_.Save();
    }

    void Resume() override {
        if (model_->stopTime == 0) return log.Warning("Resume. Session Pause was not called.");
        if (EndPause()) onNewSession_.Invoke();
    }

    void Dispose() override { Pause(); }

  private:
    // Ends a pause. Returns true if it exceeded the timeout, so that the next session began.
    bool EndPause() {
        // Measured first, because BeginNext and the lines below it reset stopTime.
        const int64_t pause = Now() - model_->stopTime;
        if (pause < 0) log.Error("Resume. Session stop time is earlier than start time !");
        // With a timeout of 300 seconds, a pause of 300,000 ms continues the session and one of
        // 300,001 ms ends it. A negative pause, after the clock was set back, continues it as
        // well.
        if (pause > timeOut_) {
            log.Info("Session [{}] is stopped. Duration {} sec.", model_->id, DurationText());
            BeginNext();
        }
        // Without this, a continued session would count the pause as active time.
        model_->preStartTime = Now();
        model_->stopTime = 0;
        model_.Save();
        return pause > timeOut_;
    }
    // The new record is built from the old id before it replaces it. Fields that aren't named
    // become 0, which clears the duration and marks the session as active.
    void BeginNext() {
        isFirst_ = false;
        *model_ = {.startTime = Now(), .preStartTime = Now(), .id = model_->id + 1};
        log.Info("Session [{}] is started.", model_->id);
    }
    // Length of the current active period; 0 if the clock was set back.
    int64_t ActivePeriod() const { return std::max<int64_t>(Now() - model_->preStartTime, 0); }
    // Covers finished periods only, so it is complete just after a Pause.
    std::string DurationText() const { return fmt::format("{:.3f}", static_cast<double>(model_->duration) / 1000); }

    const int64_t timeOut_;
    PersistedJson<SessionModel> model_;
    Events::TavroEvent<> onNewSession_;
    bool isFirst_ = false;
    bool hasPendingEvent_ = false;  // a session began before there were listeners
};

}  // namespace

std::shared_ptr<ISessionManager> MakeSessionManager(int timeOutSeconds, Preferences& preferences) {
    return Make<SessionManager>(timeOutSeconds, preferences);
}

// The json names are the format of the stored record, so a renamed one no longer matches data that
// is already saved.
void DescribeSessions() {
    Class<SessionModel> model("DeduzUrazod.SessionManager.SessionModel");
    model.field("StartTime", &SessionModel::startTime).json("startTime").hidden();
    model.field("PreStartTime", &SessionModel::preStartTime).json("preStartTime").hidden();
    model.field("StopTime", &SessionModel::stopTime).json("stopTime").hidden();
    model.field("SessionId", &SessionModel::id).json("id").hidden();
    model.field("Duration", &SessionModel::duration).json("duration").hidden();

    Class<ISessionManager> c("DeduzUrazod.ISessionManager");
    c.property("OnNewSession", &ISessionManager::OnNewSession);
    c.property("SessionNumber", &ISessionManager::SessionNumber);
    c.property("FirstSession", &ISessionManager::FirstSession);
    c.property("StartTime", &ISessionManager::StartTime);
    c.property("SessionTime", &ISessionManager::SessionTime);
    c.method("SendPendingEvents", &ISessionManager::SendPendingEvents);
    c.method("Pause", &ISessionManager::Pause);
    c.method("Resume", &ISessionManager::Resume);
}

}  // namespace DeduzUrazod
