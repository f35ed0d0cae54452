/*
 * Runs cloud transfers one after another, and implements the upload and the download of a file.
 * AddTasks() fills a queue, and a single Process() coroutine takes tasks from its front, awaits
 * them and stores the state that they return. Both kinds of task use MD5 hashes: an upload skips a
 * file that the repository knows already, and a download rejects damaged content.
 */
#include "engine/extras/network/cloud_storage.h"

#include "engine/core/app_paths.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/digests/digests.h"
#include "platform/files/files.h"
#include "platform/outside/environment.h"

namespace DeduzUrazod::CloudStorage {

using std::filesystem::path;

static void LogEnd(const ITask& task) {
    // Indexed by the numeric value of the state, so the order and number of texts must follow
    // CloudTaskState.
    constexpr std::array states{"None", "Initialized", "Processing", "NetworkError", "Failed", "Success"};
    const char* const state = states[static_cast<size_t>(task.State)];
    LogInfo("CloudStorageManager: [{}] {}.", ClassName(typeid(task)), state);
}

// --- Queue

void CloudStorageManager::AddTasks(const std::vector<std::shared_ptr<ITask>>& tasks) {
    for (const std::shared_ptr<ITask>& task : tasks) {
        if (!task) {
            LogError("CloudStorageManager: AddTasks. Task is null");
            continue;
        }
        const std::string id = task->Id();
        const auto isSame = [&](const auto& earlier) { return earlier->Id() == id; };
        // Only waiting tasks are replaced; the running one has left the queue. The new task goes
        // to the end: A, B and then a new A leave B, A. Tasks with an empty id don't replace each
        // other.
        if (!id.empty() && std::erase_if(waiting_, isSame) > 0)
            LogInfo("CloudStorageManager: Upload task {} will be replaced", id);
        waiting_.push_back(task);
    }
    // A running loop picks up the new tasks by itself. A second one would run transfers side by
    // side.
    if (processing_.IsDone()) processing_ = Process();
}

Task<> CloudStorageManager::Process() {
    while (!isDisposed_ && !waiting_.empty()) {
        // The copy keeps the task alive after it leaves the queue.
        const std::shared_ptr<ITask> task = waiting_.front();
        waiting_.pop_front();
        task->State = CloudTaskState::Processing;
        try {
            task->State = co_await task->Execute();
        } catch (const std::exception& error) {
            // An exception ends just this task, and the loop goes on with the next.
            task->State = CloudTaskState::Failed;
            LogException(error, "CloudStorageManager");
        }
        LogEnd(*task);
        co_await NextFrame();
    }
}

// --- Uploading

FileUploadTask::FileUploadTask(std::string type, path file, AuthData authData, const Action<bool>& onFinish,
                               int timeout, bool deletesFile)
    : type_(std::move(type)),
      id_(Container::Get<ICloudTaskHelper>()->BuildIdHash(type_ + ".new")),
      remotePath_(Container::Get<ICloudTaskHelper>()->BuildPath(id_)),
      file_(std::move(file)),
      authData_(std::move(authData)),
      onFinish_(onFinish),
      timeout_(timeout),
      deletesFile_(deletesFile) {}

Task<CloudTaskState> FileUploadTask::Execute() {
    const auto hash = digests::OfFile(digests::Kind::Md5, file_);
    if (!hash) {
        LogError("FileUploadTask: File not found: \"{}\"", file_.string());
        co_return CloudTaskState::Initialized;
    }
    hash_ = digests::Hex(*hash);
    CloudTaskState state = CloudTaskState::Failed;
    // Exceptions are caught here, so that the callback below still runs, with false.
    try {
        state = co_await Upload();
    } catch (const std::exception& error) {
        LogException(error, "FileUploadTask");
    }
    const bool hasSucceeded = state == CloudTaskState::Success;
    std::error_code ignored;
    // A skipped upload counts as a success too, so its file is also deleted. A failure to delete
    // doesn't change the result.
    if (hasSucceeded && deletesFile_) std::filesystem::remove(file_, ignored);
    // Set before the callback, which may look at it.
    State = state;
    onFinish_(hasSucceeded);
    co_return state;
}

Task<CloudTaskState> FileUploadTask::Upload() {
    const auto assets = Container::Get<IAssetsRepository>();
    if (EqualIgnoringCase(assets->GetAssetHash(type_), hash_)) {
        LogInfo("FileUploadTask: File with same hash exists. Skip upload.");
        co_return CloudTaskState::Success;
    }
    OnBeginTransaction();
    if (!TheEnvironment().HasNetwork()) co_return CloudTaskState::NetworkError;
    LogInfo("Uploading {} -> {}", file_.string(), remotePath_);
    const bool isStored = co_await Container::Get<ICloudStorage>()->PostObject(file_, remotePath_, timeout_);
    if (!isStored) co_return CloudTaskState::Failed;
    // Comes after the file is stored, so the repository doesn't learn the hash of a file whose
    // upload failed.
    const bool isKnown = co_await assets->UpdateAsset(type_, hash_, authData_, timeout_);
    co_return isKnown ? CloudTaskState::Success : CloudTaskState::Failed;
}

// --- Downloading

Task<CloudTaskState> FileDownloadTask::Execute() {
    // Remains the result if there is no network. With one, the state is Failed until the file has
    // been written.
    CloudTaskState state = CloudTaskState::NetworkError;
    path file;
    if (TheEnvironment().HasNetwork()) {
        state = CloudTaskState::Failed;
        std::optional<CloudObject> object;
        try {
            object = co_await Container::Get<ICloudStorage>()->GetObject(remotePath_, timeout_);
        } catch (const std::exception& error) {
            LogException(error, "FileDownloadTask");
        }
        const std::string hash = object ? digests::Hex(digests::Of(digests::Kind::Md5, object->content)) : "";
        // The content must match the hash that came with it and, if the caller gave one, the
        // expected hash. Case matters here, unlike in the comparison before an upload.
        const bool isWhole = object && hash == object->hash && (expectedHash_.empty() || expectedHash_ == hash);
        if (object && !isWhole) LogError("FileDownloadTask: File {} checksum error.", remotePath_);
        if (isWhole) {
            // The 16 random bytes give a name of 32 hex digits, so downloads don't overwrite each
            // other.
            file = AppPaths::TemporaryCache() / (digests::Hex(digests::RandomBytes(16)) + ".bin");
            if (files::Write(file, object->content)) state = CloudTaskState::Success;
        }
    }
    State = state;
    // After a failure the callback receives an empty path.
    onFinish_(state == CloudTaskState::Success ? file : path());
    co_return state;
}

}  // namespace DeduzUrazod::CloudStorage
