/*
 * Simulates calls to outside services: it logs them and plays back answers from the settings. A
 * request takes its answer from Environment's table at once, then a detached task waits out the
 * delay and hands the answer to the receiver, which settles the caller's promise. Subscriptions
 * run through the same table until its last answer. OpenKits must come first, since it sets the
 * folders and opens the log.
 */
#include "platform/outside/kit.h"

#include <algorithm>
#include <fstream>
#include <mutex>

#include "platform/base/log.h"
#include "platform/outside/environment.h"

namespace pond {

namespace {

// The log of all kits' calls, one per line.
class CallFile {
  public:
    void Open(const std::filesystem::path& file) {
        std::lock_guard lock(mutex_);
        std::error_code ignored;
        // For a missing file, file_size returns the largest possible number and sets the error, so
        // the size alone would ask for a rename.
        if (std::filesystem::file_size(file, ignored) > maxSize && !ignored)
            std::filesystem::rename(file, file.parent_path() / "outside.old.jsonl", ignored);
        stream_ = std::ofstream(file, std::ios::app);
        if (!stream_) LogError("{} can't be written", file.string());
    }
    void Write(const std::string& line) {
        std::lock_guard lock(mutex_);
        // Lines written before Open are dropped.
        if (stream_.is_open()) stream_ << line << std::endl;  // flushed, since the game may be killed
    }

  private:
    // 16 MiB, or 16,777,216 bytes. Checked only on opening, so the file can grow beyond it during
    // a run.
    static constexpr uintmax_t maxSize = 16 << 20;
    std::mutex mutex_;
    std::ofstream stream_;
};

CallFile& TheCallFile() {
    // Never destroyed, so that calls can still be logged while the process exits.
    static CallFile& file = *new CallFile;
    return file;
}

// Owns the tasks that deliver answers. Never destroyed, since services outlive everything in the game.
Owner& TheServices() {
    static Owner& services = *new Owner;
    return services;
}

KitReply ReplyOf(const Json& json) {
    // One of these marks makes the value a description of a reply; otherwise the whole value is
    // the answer. { "after": 12 } gives a null answer after 12 seconds, so the caller gets its
    // default, while { "answer": 5 } alone is taken as a plain object.
    constexpr std::array marks{"after", "frames", "error", "code"};
    const bool hasForm = std::ranges::any_of(marks, [&](const char* mark) { return !json[mark].IsNull(); });
    if (!hasForm) return {.answer = json};
    return {.answer = json["answer"],
            .error = json["error"].To<std::string>(""),
            .code = json["code"].To<int>(0),
            .seconds = json["after"].To<double>(0),
            .frames = json["frames"].To<int>(0)};
}

// Takes the next answer to this call from the settings file. Returns false if no other follows; the last answer stays.
bool TakeReply(const std::string& call, KitReply& reply) {
    auto& answers = TheEnvironment().answers;
    const auto found = answers.find(call);
    // The reply is left untouched, which stands for the default answer.
    if (found == answers.end()) return false;
    Json json = Json::Parse(found->second);
    const Json::List* list = json.AsList();
    if (!list || list->empty()) {
        reply = ReplyOf(json);
        return false;
    }
    reply = ReplyOf(list->front());
    if (list->size() == 1) return false;
    // The table holds text, so the rest of the list is written back. With ["Denied",
    // "Authorized"], the first call gets "Denied" and leaves ["Authorized"], which then answers
    // all later calls.
    found->second = Json(Json::List(list->begin() + 1, list->end())).ToText();
    return true;
}

Task<> WaitFor(Owner& services, KitReply reply) {
    for (int i = 0; i < reply.frames; ++i) co_await NextFrame();
    // Frames take precedence: seconds count only if no frames are given.
    if (reply.frames == 0) co_await RealSeconds(reply.seconds);
}

// The reply is passed by value, because the coroutine outlives the caller's temporary.
Task<> Deliver(Owner& services, KitReply reply, Action<const KitReply&> receive) {
    co_await WaitFor(services, reply);
    receive(reply);
}

Task<> DeliverAll(Owner& services, std::string event, Action<const KitReply&> receive) {
    for (bool isMore = true; isMore;) {
        KitReply reply;
        isMore = TakeReply(event, reply);
        co_await WaitFor(services, reply);
        receive(reply);
    }
}

}  // namespace

static std::filesystem::path playersFolder, contentFolder;
const std::filesystem::path& KitsPlayersFolder() { return playersFolder; }
const std::filesystem::path& KitsContentFolder() { return contentFolder; }

void OpenKits(std::filesystem::path players, std::filesystem::path content) {
    playersFolder = std::move(players);
    contentFolder = std::move(content);
    TheCallFile().Open(playersFolder / "outside.jsonl");
}

void Kit::LogCall(std::string_view call, Details details) const {
    Json line;
    // This is the game's clock, so stepped or shifted time shows in the log too.
    line.Set("at", TheEnvironment().UtcNow().ToText("yyyy-MM-ddTHH:mm:ss.fffZ"));
    line.Set("call", FullName(call));
    for (auto& [name, value] : details) line.Set(name, std::move(value));
    TheCallFile().Write(line.ToText());
}

KitReply Kit::NextReply(std::string_view call) const {
    KitReply reply;
    TakeReply(FullName(call), reply);
    return reply;
}

bool Kit::HasAnswer(std::string_view call) const { return TheEnvironment().answers.contains(FullName(call)); }

void Kit::RequestReply(std::string_view call, Details details, Action<const KitReply&> receive) const {
    LogCall(call, std::move(details));
    // The answer is taken now, not after the delay, so answers follow the order of the calls even
    // if their delays differ.
    Deliver(TheServices(), NextReply(call), std::move(receive)).RunDetached();
}

Task<> Kit::Request(std::string_view call, Details details) const {
    auto answer = std::make_shared<Promise<>>();
    // The lambda shares the promise, so it can settle it even if the caller has dropped the task.
    RequestReply(call, std::move(details), [answer](const KitReply& reply) {
        if (reply.error.empty())
            answer->Resolve();
        else
            answer->Fail(KitError(reply.error, reply.code));
    });
    return answer->Wait();
}

void Kit::Subscribe(std::string_view event, Action<const KitReply&> listener) const {
    // Without this check, DeliverAll would call the listener once with a default reply.
    if (HasAnswer(event)) DeliverAll(TheServices(), FullName(event), std::move(listener)).RunDetached();
}

}  // namespace pond
