/*
 * Passes captured errors to the crash service and, shortened, to analytics. The listener from the
 * constructor hands them to Log() and SendOrWait(), and both ways end in RunOrQueue(), which looks
 * at state_ on the main thread: Unknown stores the call in waiting_, On runs it, Off drops it.
 * Begin() decides the state once the cloud check has answered, and Dispose() turns it Off and
 * removes the listener.
 */
#include "engine/support/error_sender.h"

#include "engine/core/analytics.h"
#include "engine/core/app_main.h"
#include "engine/logging/log_capture.h"
#include "engine/support/cloud_services.h"
#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/kits/cloud.h"
#include "platform/outside/environment.h"

namespace DeduzUrazod {

ErrorSender::ErrorSender(std::string playerId) {
    listener_ = LogMessageHandler::AddListener([this](const CapturedMessage& message) {
        if (message.kind != LogKind::Error && message.kind != LogKind::Exception) return;
        const std::string text(message.text);
        const std::string content = message.stack.IsEmpty() ? text : text + "\n" + message.stack.ToText();
        Log(content);
        if (message.kind == LogKind::Error) LogException(text);
        // An error from within SendToAnalytics() still reaches the crash service above, but stops
        // here.
        if (isSendingToAnalytics_) return;
        if (IsMainThread())
            SendOrWait(content);
        else
            RunOnMainThread({*this, [this, content] { SendOrWait(content); }});
    });
    Begin(std::move(playerId)).RunDetached();
}

void ErrorSender::Dispose() {
    // Begin() may have called this already; the exchange leaves 0, so the listener is removed
    // once.
    if (listener_ != 0) LogMessageHandler::RemoveListener(std::exchange(listener_, 0));
    state_ = State::Off;
}

Task<> ErrorSender::Begin(std::string playerId) {
    const bool isThere = co_await Container::Get<ICloudServicesInitializator>()->IsInitialized();
    if (!isThere) LogWarning("ErrSender: Not initialized.");
    if (!isThere || !cloud::CollectsCrashes()) {
        Dispose();
        waiting_.clear();
        co_return;
    }
    cloud::SetCrashUser(playerId);
    cloud::ReportUncaughtAsFatal(true);
    LogInfo("ErrSender: Initialized.");
    cloud::SetCrashKey("Installer", TheEnvironment().device.installer);
    cloud::SetCrashKey("PlayerId", playerId);
    // Only now, with the user and the keys set, do the queued calls run. As the state is already
    // On, an error logged by one of them isn't queued again.
    state_ = State::On;
    for (const auto& call : std::exchange(waiting_, {})) call();
}

// Runs immediately on the main thread, since the game may crash in this very frame.
void ErrorSender::RunOrQueue(std::function<void()> call) {
    const auto runOrQueue = [this, call = std::move(call)] {
        if (state_ == State::On) call();
        if (state_ == State::Unknown) waiting_.push_back(call);
    };
    if (IsMainThread())
        runOrQueue();
    else
        RunOnMainThread({*this, runOrQueue});
}

void ErrorSender::Log(const std::string& message) {
    RunOrQueue([message] { cloud::LogForCrash(message); });
}
void ErrorSender::LogException(const std::string& what) {
    RunOrQueue([what] { cloud::ReportException(what); });
}
void ErrorSender::SetCustomKey(const std::string& key, const std::string& value) {
    RunOrQueue([key, value] { cloud::SetCrashKey(key, value); });
}

// Errors that occur before the analytics service exists wait for the end of the start, since a new service has no
// providers yet.
void ErrorSender::SendOrWait(const std::string& content) {
    // The event passes through RunOrQueue() too, so it waits for the crash service as well as for
    // analytics, and is dropped if the state is Off.
    const Action<> send{*this, [this, content] { RunOrQueue([this, content] { SendToAnalytics(content); }); }};
    if (Container::Find<IAnalyticsManager>()) return RunOnMainThread(send);
    Container::CallOnRegister<IAppMain>(
        {*this, [send](const std::shared_ptr<IAppMain>& app) { app->OnGameInitializedEvent().AddListener(send); }});
}

// Errors that occur in here aren't sent to analytics, or their number would double with each frame.
void ErrorSender::SendToAnalytics(const std::string& content) {
    constexpr size_t maxLength = 100;  // UTF-16 units
    AnalyticsEvent event("app_error");
    // The stack follows the message: with a text of 60 units, the line break and 39 units of the
    // stack still fit.
    event.AddAttribute("entity_source", std::string(Utf16Head(content, maxLength)));
    isSendingToAnalytics_ = true;
    try {
        Container::Get<IAnalyticsManager>()->Send(std::move(event));
    } catch (...) {
        LogCurrentException("ErrorSender");
    }
    isSendingToAnalytics_ = false;
}

}  // namespace DeduzUrazod
