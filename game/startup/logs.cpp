/*
 * Starts the log writer, builds the addresses for logs and support reports, and packs and sends
 * what earlier runs left. BeginLog() also adds the console command that sends a report at once
 * through Report(). Report() and SendLogs() both build a SupportReports on ReportAddress(), so a
 * report that the first packed but couldn't send is tried again by the second at the next start.
 */
#include "game/startup/logs.h"

#include <fmt/format.h>

#include "engine/core/app_global.h"
#include "engine/core/app_paths.h"
#include "engine/core/container.h"
#include "engine/core/coroutine_starter.h"
#include "engine/logging/log_capture.h"
#include "engine/logging/log_writer.h"
#include "engine/support/log_packing.h"
#include "engine/support/logs_sender.h"
#include "engine/ui/console/commands.h"
#include "game/hud/quit_with_message.h"
#include "game/settings/player_id.h"
#include "platform/app/app.h"
#include "platform/base/frame.h"
#include "platform/kits/store.h"
#include "platform/outside/environment.h"

namespace Game {

static Task<> Report(Owner&) {
    const SupportReports reports(&ReportAddress);
    // The lambda holds its own copy of `reports`, so the background work doesn't refer to this
    // coroutine's local variable.
    const bool isSent = co_await Background([reports] { return reports.CreateAndSend(ReportType::Support); });
    LogInfo(isSent ? "Report sent to support" : "Report not sent; if it was packed, the next start retries");
}

void BeginLog() {
    // A static local is initialized once, so calling BeginLog() again doesn't add the command
    // twice.
    [[maybe_unused]] static const auto& command =
        Console::TheCommands().Add("report", "Sends the database, logs and preferences to support",
                                   [] { CoroutineStarter::StartCoroutine(&Report).RunDetached(); });
    LogMessageHandler::Init();
    // Both are called on the writer's thread.
    const auto onFileFull = [] {
        RunOnMainThread([] { CoroutineStarter::StartCoroutine(&LogBackupHelper::Backup).RunDetached(); });
    };
    const auto onDiskFull = [] { RunOnMainThread(&Windows::QuitForFullDisk); };
    const std::shared_ptr<ILogWriter> writer = MakeLogWriter(AppPaths::Logs(), onFileFull, onDiskFull);
    Container::Register(writer);
    writer->Start();
    LogInfo("Player ID: {}", PlayerId(app::TheApp().GetPreferences()));
}

std::string LogsAddress() {
    if (TheEnvironment().Url("logs", "").empty()) return {};
    const Device& device = TheEnvironment().device;
    return TheEnvironment().Url("logs", fmt::format("/prod/logs/v2?app={}&uid={}&p={}&ct=logs&ext=zip&v={}",
                                                    device.package, PlayerId(app::TheApp().GetPreferences()),
                                                    AppGlobal::IsSandbox() ? "_dev" : store::Name, device.version));
}

std::string ReportAddress(ReportType type) {
    // Indexed by the enumeration's value, so the names must keep the order of ReportType: value 1
    // gives "support". A new type needs a name here, or the index runs past the array.
    constexpr std::array names{"loading", "support", "backup"};
    return TheEnvironment().Url(
        "reports", fmt::format("/prod/report/url/hr/{}/{}/{}/{}", names[static_cast<size_t>(type)],
                               TheEnvironment().device.version, AppGlobal::IsSandbox() ? "_dev_platform" : store::Name,
                               PlayerId(app::TheApp().GetPreferences())));
}

Task<> PackLogs(Owner& owner, bool isWanted) {
    const bool isCopied = std::filesystem::exists(AppPaths::Logs() / "database.bak.db");  // before an update
    // A copy that already exists was made before an update and is kept, because a new one would
    // hold the converted data.
    if (isWanted && !isCopied) LogBackupHelper::PrepareDatabaseBackup(owner).RunDetached();
    co_await LogBackupHelper::Backup(owner);
}

Task<> SendLogs(Owner& owner, bool isWanted) {
    const auto sender = Container::Get<ILogsSender>();
    if (isWanted) sender->Prepare();
    // Without `isWanted` nothing new is prepared, and the sender runs only if files of an earlier
    // attempt remain.
    if (isWanted || HasLogsToSend(AppPaths::Logs())) co_await sender->Send();
    const SupportReports reports(&ReportAddress);
    co_await Background([reports] { return reports.SendPending(ReportType::Support); });
}

}  // namespace Game
