// Kits speak with services outside of the game: the store, notifications, crash reports. Each has a header with
// plain functions, and a .cpp with its stand-in, which needs no network and no account:
//
//     static constexpr Kit kit("notifications");                // notifications.cpp
//     Task<Access> notifications::GetAccess() { return kit.Ask("GetAccess", {}, Access::Authorized); }
//     void notifications::CancelAll() { kit.Tell("CancelAll"); }
//
// A phone's build compiles another .cpp in its place. Every call of a stand-in becomes a line of outside.jsonl in the
// player's folder, so never pass a password or token on as a detail. The settings file can answer for the service:
//
//     "answers": {
//         "ads.IsCapped": true,                                 always
//         "notifications.GetAccess": ["Denied", "Authorized"],  one after the other; the last one stays
//         "remote.Fetch": { "after": 12 },                      late: after so many real seconds, or "frames"
//         "packs.Request": { "frames": 3, "error": "Busy" }     it fails with a KitError; "code": 7 is its number
//     }
#pragma once
#include <filesystem>

#include "platform/base/task.h"
#include "platform/types/json.h"

struct KitError : std::runtime_error {
    explicit KitError(const std::string& text, int code = 0) : std::runtime_error(text), code(code) {}
    int code;  // the service's own, 0 without one
};

// One answer of the settings file, or what the service usually says.
struct KitReply {
    Json answer;  // null: the usual one
    std::string error;
    int code = 0;
    double seconds = 0;
    int frames = 0;

    template <class T>
    T Get(T usually) const {
        if (!error.empty()) throw KitError(error, code);
        return answer.To<T>(usually);
    }
};

class Kit {
  public:
    using Details = Json::Object;
    explicit constexpr Kit(std::string_view name) : name_(name) {}

    // From any thread.
    void Tell(std::string_view call, Details details = {}) const;
    // The answer never comes within the call, but in the next frame or later. Enumerations are answered by name.
    template <class T>
    Task<T> Ask(std::string_view call, Details details, T usually) const {
        auto answer = std::make_shared<Answer<T>>();
        AskFor(call, std::move(details), [answer, usually](const KitReply& reply) {
            try {
                answer->Give(reply.Get(usually));
            } catch (...) {
                answer->Fail(std::current_exception());
            }
        });
        return answer->Wait();
    }
    // For what has no answer, but can fail.
    Task<> Ask(std::string_view call, Details details = {}) const;

    // For what is asked again and again: answered at once, and not written down.
    template <class T>
    T Now(std::string_view question, T usually) const {
        return Next(question).Get(usually);
    }
    // News from the service: the listener is called once for each answer that the settings file has for it.
    void Hear(std::string_view event, Action<const KitReply&> listener) const;
    // Does the settings file answer?
    bool IsAnswered(std::string_view call) const;
    // For a stand-in that makes its answer itself: what the settings file says next. It waits itself, too.
    KitReply Next(std::string_view call) const;

  private:
    std::string FullName(std::string_view call) const { return fmt::format("{}.{}", name_, call); }
    void AskFor(std::string_view call, Details details, Action<const KitReply&> receive) const;

    std::string_view name_;
};

// Once, before the first call: where outside.jsonl is written, and where content_builder's packs lie.
void OpenKits(std::filesystem::path playersFolder, std::filesystem::path contentFolder);
const std::filesystem::path& KitsPlayersFolder();  // for what a real service would remember
const std::filesystem::path& KitsContentFolder();
void DescribeKits();
