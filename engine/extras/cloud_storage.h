// Uploads files to cloud storage and downloads them, one after the other.
//     manager->AddTasks({Make<FileUploadTask>("diary", file, onUploaded)});
// The storage itself, its file names and its registry are services, which must be registered first.
#pragma once
#include <deque>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "platform/base/action.h"
#include "platform/base/task.h"

namespace DeduzUrazod::CloudStorage {

enum class CloudTaskState { None = 0, Initialized = 1, Processing = 2, NetworkError = 3, Failed = 4, Success = 5 };

struct CloudObject {
    std::string content, hash;  // MD5
};
class ICloudStorage {
  public:
    virtual ~ICloudStorage() = default;
    virtual Task<std::optional<CloudObject>> GetObject(std::string remotePath) = 0;  // nullopt if there is none
    virtual Task<bool> PostObject(std::filesystem::path file, std::string remotePath) = 0;
};
class ICloudTaskHelper {
  public:
    virtual ~ICloudTaskHelper() = default;
    virtual std::string BuildIdHash(const std::string& component) = 0;
    virtual std::string BuildPath(const std::string& filename) = 0;
};
class IAssetsRepository {  // registry of uploaded files, by type
  public:
    virtual ~IAssetsRepository() = default;
    virtual std::string GetAssetHash(const std::string& assetType) = 0;
    virtual Task<bool> UpdateAsset(std::string assetType, std::string hash) = 0;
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
    // `deletesFile`: delete the local file after the upload.
    FileUploadTask(std::string type, std::filesystem::path file, const Action<bool>& onFinish,
                   bool deletesFile = false);
    std::string Id() const override { return id_; }
    Task<CloudTaskState> Execute() override;
    Action<> OnBeginTransaction;  // not called if the same file was uploaded before

  private:
    Task<CloudTaskState> Upload();
    const std::string type_, id_;
    const std::filesystem::path file_;
    const Action<bool> onFinish_;
    const bool deletesFile_;
};

class FileDownloadTask final : public Owner, public ITask {
  public:
    // Calls `onFinish` with the path of a temporary file, or with an empty path if the file is missing or damaged.
    FileDownloadTask(std::string remotePath, const Action<std::filesystem::path>& onFinish,
                     std::string expectedHash = {})
        : remotePath_(std::move(remotePath)), expectedHash_(std::move(expectedHash)), onFinish_(onFinish) {}
    Task<CloudTaskState> Execute() override;

  private:
    const std::string remotePath_, expectedHash_;
    const Action<std::filesystem::path> onFinish_;
};

class CloudStorageManager final : public Owner {
  public:
    void AddTasks(const std::vector<std::shared_ptr<ITask>>& tasks);

  private:
    Task<> Process();
    std::deque<std::shared_ptr<ITask>> waiting_;
    Task<> processing_;
};

}  // namespace DeduzUrazod::CloudStorage
