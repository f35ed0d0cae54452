// Uploads files to cloud storage and downloads them, one after the other.
//     manager->AddTasks({Make<FileUploadTask>("diary", file, AuthData{{"user", id}}, onUploaded, 30)});
// The storage itself, its file names and its registry are services, which must be registered first.
#pragma once
#include <deque>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/container.h"
#include "platform/base/action.h"
#include "platform/base/task.h"
#include "platform/types/json.h"

namespace DeduzUrazod::CloudStorage {

enum class CloudTaskState { None = 0, Initialized = 1, Processing = 2, NetworkError = 3, Failed = 4, Success = 5 };

struct CloudObject {
    std::string content, hash;  // MD5
};
using AuthData = std::map<std::string, Json>;  // passed on to IAssetsRepository

// Each `timeout` is that of the task, which only the storage interprets.
class ICloudStorage {
  public:
    virtual ~ICloudStorage() = default;
    virtual Task<std::optional<CloudObject>> GetObject(std::string remotePath, int timeout) = 0;  // nullopt if missing
    virtual Task<bool> PostObject(std::filesystem::path file, std::string remotePath, int timeout) = 0;
    // Not used by the tasks below:
    virtual char PathDelimiter() const { return '/'; }
    virtual Task<std::vector<std::string>> ListObjects(std::string remoteFolder, int timeout) = 0;
    virtual Task<std::vector<std::string>> ListFolders(std::string remoteFolder, int timeout) = 0;
    virtual Task<bool> DeleteObjects(std::vector<std::string> remotePaths, int timeout) = 0;
};
class ICloudTaskHelper {
  public:
    virtual ~ICloudTaskHelper() = default;
    virtual std::string Platform() const = 0;
    virtual std::string BuildIdHash(const std::string& component) = 0;  // for the current player
    virtual std::string BuildIdHash(const std::string& userId, const std::string& component) = 0;
    virtual std::string BuildPath(const std::string& filename) = 0;
};
class IAssetsRepository {  // registry of uploaded files, by type
  public:
    virtual ~IAssetsRepository() = default;
    virtual std::string GetAssetHash(const std::string& assetType) = 0;
    virtual Task<bool> UpdateAsset(std::string assetType, std::string hash, AuthData authData, int timeout) = 0;
    virtual Task<bool> UpdateBackup(std::string assetType, std::string hash, int timeout) = 0;
};

class ITask {
  public:
    virtual ~ITask() = default;
    virtual std::string Id() const { return {}; }  // a new task replaces a waiting one with the same id
    virtual Task<CloudTaskState> Execute() = 0;
    CloudTaskState State = CloudTaskState::Initialized;
};

class FileUploadTask final : public Owner, public ITask {
  public:
    // `deletesFile`: delete the local file after the upload. If the file is missing, the task stays Initialized and
    // `onFinish` isn't called.
    FileUploadTask(std::string type, std::filesystem::path file, AuthData authData, const Action<bool>& onFinish,
                   int timeout, bool deletesFile = false);
    std::string Id() const override { return id_; }
    const std::string& Type() const { return type_; }
    const std::filesystem::path& LocalFilePath() const { return file_; }
    const std::string& RemoteFilePath() const { return remotePath_; }
    const std::string& Hash() const { return hash_; }  // empty before the task is executed
    Task<CloudTaskState> Execute() override;
    Action<> OnBeginTransaction;  // not called if the same file was uploaded before

  private:
    Task<CloudTaskState> Upload();
    const std::string type_, id_, remotePath_;
    std::string hash_;
    const std::filesystem::path file_;
    const AuthData authData_;
    const Action<bool> onFinish_;
    const int timeout_;
    const bool deletesFile_;
};

// Groups uploads that belong together. FileUploadTask::OnBeginTransaction can call it.
class ICloudTransactionHolder {
  public:
    virtual ~ICloudTransactionHolder() = default;
    virtual void BeginTransaction(const std::shared_ptr<FileUploadTask>& task) = 0;
    virtual void EndTransaction(const std::shared_ptr<FileUploadTask>& task) = 0;
    virtual void FinishTransactions() = 0;
};

class FileDownloadTask final : public Owner, public ITask {
  public:
    // Calls `onFinish` with the path of a temporary file, or with an empty path if the file is missing or damaged.
    FileDownloadTask(std::string remotePath, const Action<std::filesystem::path>& onFinish, std::string expectedHash,
                     int timeout)
        : remotePath_(std::move(remotePath)),
          expectedHash_(std::move(expectedHash)),
          onFinish_(onFinish),
          timeout_(timeout) {}
    Task<CloudTaskState> Execute() override;

  private:
    const std::string remotePath_, expectedHash_;
    const Action<std::filesystem::path> onFinish_;
    const int timeout_;
};

class CloudStorageManager final : public Owner, public IDisposable {
  public:
    void AddTasks(const std::vector<std::shared_ptr<ITask>>& tasks);
    void Dispose() override { isDisposed_ = true; }  // no further task is started

  private:
    Task<> Process();
    std::deque<std::shared_ptr<ITask>> waiting_;
    Task<> processing_;
    bool isDisposed_ = false;
};

}  // namespace DeduzUrazod::CloudStorage
