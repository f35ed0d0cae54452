// Notifies the player of database problems: why nothing can be stored, or that the last changes are lost and the game
// continues from what is stored. Until the start is complete, it only remembers the problem, and forgets it if the start
// succeeds and no changes are lost.
#pragma once
#include <functional>

namespace DeduzUrazod {

enum class StorageProblem {
    None,
    Full,
    TooManyFiles,  // the process can't open more files
    Refused,       // the file or its folder isn't writable
    ChangesLost,   // repeated rollbacks without any other known problem
};

class DatabaseErrorHandler {
  public:
    // Both callbacks are called on the main thread and must only schedule their work for the next frame.
    DatabaseErrorHandler(std::function<void(StorageProblem)> notify, std::function<void()> restartFromStored);
    ~DatabaseErrorHandler();
    DatabaseErrorHandler(const DatabaseErrorHandler&) = delete;
    static DatabaseErrorHandler* Instance();  // the newest one, or null

    void EngineInitialized();  // called when the start is complete
    void StorageFailed(StorageProblem problem);
    void InsufficientStorageErrorOccurred() { StorageFailed(StorageProblem::Full); }
    // Called after a rollback, when memory is ahead of the database: restarts the game from what is stored. If that
    // happens again without a successful write in between, notifies the player instead.
    void ChangesLost();
    // Returns whether a database problem made the start fail. If so, notifies the player, unless the game restarts.
    bool TryShowAlertDialog();

  private:
    void NotifyPlayer();  // at most once
    std::function<void(StorageProblem)> notify_;
    std::function<void()> restartFromStored_;
    StorageProblem problem_ = StorageProblem::None;
    int commits_ = 0;  // number of commits when the start was complete
    bool isInitialized_ = false;
    bool hasLostChanges_ = false;
    bool isRestarting_ = false;
    bool isNotified_ = false;
};

}  // namespace DeduzUrazod
