/*
 * Schedules reminders once the player's permission has been read as given. A pause or quit event
 * cancels what is scheduled, then asks the owners through an event to schedule again; a return
 * only cancels. Schedule checks a reminder and hands it to a detached task, so errors of the kit
 * end up in the log and not with the caller. Permission is read on construction if ids were given
 * out before, and otherwise when SetupNotificationSettings is first called.
 */
#include "engine/services/local_notifications.h"

#include <limits>

#include "engine/core/app_main.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/base/patterns.h"
#include "platform/base/texts.h"
#include "platform/kits/notifications.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

// The number under this key has two uses: it is the last id given out, and above 0 it tells the
// constructor that there were reminders before.
constexpr const char* lastId = "DeduzUrazod.LocalNotificationProvider.IdFactoryKey";

int NextId() {
    Preferences& preferences = app::TheApp().GetPreferences();
    const int last = preferences.GetInt(lastId);
    // 7 gives 8, a negative number gives 1, and the largest int starts again at 1, because adding
    // to it would overflow.
    const int next = last < std::numeric_limits<int>::max() ? std::max(last + 1, 1) : 1;
    preferences.SetInt(lastId, next);
    return next;
}

// Removes emoji and other symbols on older devices, which show them as empty boxes.
std::string AsShown(const std::string& text) {
    constexpr int firstWithAllSigns = 24;
    if (TheEnvironment().device.sdk >= firstWithAllSigns) return text;
    // Letters, numbers, punctuation and blanks are kept. Signs such as "+" and "€" are symbols in
    // Unicode, so they go along with the emoji.
    static const Pattern isShown(R"([\p{L}\p{N}\p{P}\p{Z}])");
    std::string shown;
    for (std::string_view rest = text; !rest.empty();) {
        std::string_view letter = rest;
        TakeCharacter(rest);
        letter.remove_suffix(rest.size());
        // In "Hi 🎉 you", dropping the emoji would leave two blanks in a row. The second is
        // skipped, which gives "Hi you".
        const bool isSecondBlank = letter == " " && shown.ends_with(' ');
        if (isShown.IsIn(letter) && !isSecondBlank) shown += letter;
    }
    return std::string(Trimmed(shown));
}

}  // namespace

LocalNotificationProvider::LocalNotificationProvider() {
    const auto program = Container::Get<IAppMain>();
    program->OnApplicationPauseEvent().AddListener({*this, &LocalNotificationProvider::OnPause});
    program->OnApplicationQuitEvent().AddListener({*this, [this] { OnPause(true); }});
    // A player who had reminders before has given permission. In this run, they may never get to where it is requested.
    if (app::TheApp().GetPreferences().GetInt(lastId) > 0) ReadAccess(false).RunDetached();
}

void LocalNotificationProvider::SetupNotificationSettings() {
    // The flag is set before the task runs, so a second call during the request does nothing.
    // ReadAccess clears it after an error of the kit, so that a later call can ask again.
    if (!std::exchange(isAccessRequested_, true)) ReadAccess(true).RunDetached();
}

Task<> LocalNotificationProvider::ReadAccess(bool mayAsk) {
    using namespace notifications;
    try {
        Access access = co_await GetAccess();
        if (mayAsk && access < Access::Authorized) access = co_await AskForAccess(Alert | Badge | Sound);
        isAuthorized_ = access == Access::Authorized;
        LogInfo("LocalNotificationProvider: Notification access status: {}",
                EnumerationText(typeOf<Access>, static_cast<int>(access)));
    } catch (const KitError& error) {
        LogWarning("LocalNotificationProvider: {}", error.what());
        isAccessRequested_ = false;
    }
}

// Quitting may follow a pause, so reminders are cancelled first: each is scheduled only once.
void LocalNotificationProvider::OnPause(bool isPaused) {
    if (!isAuthorized_ || isDisposed_) return;
    CancelAllNotifications();
    // Raised after the cancelling, which would otherwise remove what the listeners schedule.
    if (isPaused) onRegister_.Invoke();
}

void LocalNotificationProvider::Schedule(const std::string& title, const std::string& body, int timeInSec,
                                         bool repeats) {
    if (!isAuthorized_) return;
    if (title.empty() || body.empty()) {
        return LogError("LocalNotificationProvider: Schedule. {} is null or empty", title.empty() ? "title" : "body");
    }
    if (timeInSec < 1) {
        return LogError("LocalNotificationProvider: Schedule. Incorrect timeInSec argument [{}]", timeInSec);
    }
    Send(AsShown(title), AsShown(body), timeInSec, repeats).RunDetached();
}

// Takes the texts by value: the task runs detached, and references to the caller's temporaries
// would dangle once it is suspended.
Task<> LocalNotificationProvider::Send(std::string title, std::string body, int seconds, bool repeats) {
    try {
        co_await notifications::Schedule({.id = fmt::to_string(NextId()),
                                          .title = std::move(title),
                                          .body = std::move(body),
                                          .largeIcon = "android_notification_large.png",
                                          .seconds = static_cast<double>(seconds),
                                          .repeats = repeats});
    } catch (const KitError& error) {
        LogError("LocalNotificationProvider: Request to schedule notification failed with error. Error: {}",
                 error.what());
    }
}

void LocalNotificationProvider::CancelAllNotifications() { notifications::CancelAll(); }

void LocalNotificationProvider::Describe() {
    Class<ILocalNotificationProvider> c("DeduzUrazod.ILocalNotificationProvider");
    c.method("SetupNotificationSettings", &ILocalNotificationProvider::SetupNotificationSettings);
    // A pointer to the method carries no default argument, so the lambda puts in false when
    // `repeats` is absent.
    c.method("Schedule", +[](ILocalNotificationProvider& self, const std::string& title, const std::string& body,
                             int seconds, std::optional<bool> repeats) {
        self.Schedule(title, body, seconds, repeats.value_or(false));
    }).optional();
    c.method("CancelAllNotifications", &ILocalNotificationProvider::CancelAllNotifications);
    c.property("OnRegisterNotificationEvent", &ILocalNotificationProvider::OnRegisterNotificationEvent);
}

}  // namespace DeduzUrazod
