// What the player learns when the database can't keep up: that the disk is full, or that the last changes are lost and
// the game goes on from what is stored. Before the end of start-up it only remembers.
#pragma once
#include <atomic>
#include <functional>

namespace DeduzUrazod {

class DatabaseErrorHandler {
  public:
    // Both ask for something that happens later, on the next frame, and are called on the main thread.
    DatabaseErrorHandler(std::function<void()> showNoDiskSpace, std::function<void()> restartFromStored);
    ~DatabaseErrorHandler();
    DatabaseErrorHandler(const DatabaseErrorHandler&) = delete;
    static DatabaseErrorHandler* Instance();  // the newest one, or none

    void EngineInitialized();
    void InsufficientStorageErrorOccurred();
    // Something that memory holds was undone in the database.
    void ChangesLost();
    // Whether a full disk is why the start-up failed; then it says so.
    bool TryShowAlertDialog();

  private:
    void ShowNoDiskSpace();  // once
    std::function<void()> showNoDiskSpace_, restartFromStored_;
    bool isInitialized_ = false;
    bool isStorageFull_ = false;
    bool isShown_ = false;
    bool hasLostChanges_ = false;
};

}  // namespace DeduzUrazod
