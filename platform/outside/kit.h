// Kits are the interfaces to services outside the game: the store, notifications, crash reports. Each has a header with
// plain functions, and a .cpp that simulates the service without a network or an account:
//
//     static constexpr Kit kit("notifications");                // notifications.cpp
//     Task<Access> notifications::GetAccess() { return kit.Request("GetAccess", {}, Access::Authorized); }
//     void notifications::CancelAll() { kit.LogCall("CancelAll"); }
//
// No real service is connected yet: it would need another .cpp for the same header. Each simulated call is logged as a
// line of outside.jsonl in the player's folder, so never pass a password or token as a detail. The settings file can
// define the answers:
//
//     "answers": {
//         "ads.IsCapped": true,                                 always
//         "notifications.GetAccess": ["Denied", "Authorized"],  one per call; the last one repeats
//         "remote.Fetch": { "after": 12 },                      delayed by 12 real seconds; or by "frames"
//         "packs.Request": { "frames": 3, "error": "Busy" }     fails with a KitError; "code": 7 sets its code
//     }
#pragma once
#include <fmt/format.h>

#include <exception>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

#include "platform/base/task.h"
#include "platform/types/json.h"

namespace pond {

struct KitError : std::runtime_error {
    explicit KitError(const std::string& text, int code = 0) : std::runtime_error(text), code(code) {}
    int code;  // the service's own error code, 0 if none
};

// An answer from the settings file, or the default one.
struct KitReply {
    Json answer;  // null for the default
    std::string error;
    int code = 0;
    double seconds = 0;
    int frames = 0;

    template <class T>
    T Get(T defaultAnswer) const {
        if (!error.empty()) throw KitError(error, code);
        return answer.To<T>(defaultAnswer);
    }
};

class Kit {
  public:
    using Details = Json::Object;
    explicit constexpr Kit(std::string_view name) : name_(name) {}

    // Logs a call that has no answer. Callable from any thread.
    void LogCall(std::string_view call, Details details = {}) const;
    // Logs a call and awaits the answer, which takes at least until the next frame. Enumerations are answered by name.
    template <class T>
    Task<T> Request(std::string_view call, Details details, T defaultAnswer) const {
        auto answer = std::make_shared<Promise<T>>();
        RequestReply(call, std::move(details), [answer, defaultAnswer](const KitReply& reply) {
            try {
                answer->Resolve(reply.Get(defaultAnswer));
            } catch (...) {
                answer->Fail(std::current_exception());
            }
        });
        return answer->Wait();
    }
    // For calls that return nothing, but can fail.
    Task<> Request(std::string_view call, Details details = {}) const;

    // For frequent questions: answered immediately and not logged.
    template <class T>
    T Get(std::string_view question, T defaultAnswer) const {
        return NextReply(question).Get(defaultAnswer);
    }
    // Subscribes to news from the service: calls the listener once for each answer in the settings file.
    void Subscribe(std::string_view event, Action<const KitReply&> listener) const;
    // Returns whether the settings file has an answer.
    bool HasAnswer(std::string_view call) const;
    // Returns the settings file's next answer, for services that compute answers themselves. They must apply its delay.
    KitReply NextReply(std::string_view call) const;

  private:
    std::string FullName(std::string_view call) const { return fmt::format("{}.{}", name_, call); }
    void RequestReply(std::string_view call, Details details, Action<const KitReply&> receive) const;

    std::string_view name_;
};

// Called once, before the first call of any kit, with the folders for outside.jsonl and for content_builder's packs.
void OpenKits(std::filesystem::path playersFolder, std::filesystem::path contentFolder);
const std::filesystem::path& KitsPlayersFolder();  // for data that a real service would store
const std::filesystem::path& KitsContentFolder();
void DescribeKits();

}  // namespace pond
