// Tells the player of a failing database: why nothing can be stored, or that the last changes are lost and
// the game goes on from what is stored. Before the start is over it only remembers what to tell.
#pragma once
#include <functional>

namespace DeduzUrazod {

enum class StorageProblem {
    None,
    Full,
    TooManyFiles,  // the phone has no more to give
    Refused,       // the file or its folder can't be written
    ChangesLost,   // again, although nothing else is known to be wrong
};

class DatabaseErrorHandler {
  public:
    // Both ask for something that happens later, on the next frame, and are called on the main thread.
    DatabaseErrorHandler(std::function<void(StorageProblem)> tell, std::function<void()> restartFromStored);
    ~DatabaseErrorHandler();
    DatabaseErrorHandler(const DatabaseErrorHandler&) = delete;
    static DatabaseErrorHandler* Instance();  // the newest one, or none

    void EngineInitialized();  // the start is over
    void StorageFailed(StorageProblem problem);
    void InsufficientStorageErrorOccurred() { StorageFailed(StorageProblem::Full); }
    // Something that memory holds was undone in the database. The second time without a successful write in between the
    // player is told instead.
    void ChangesLost();
    // Whether storing is why the start failed. Then it says so, or the game restarts already.
    bool TryShowAlertDialog();

  private:
    void Tell();  // once
    std::function<void(StorageProblem)> tell_;
    std::function<void()> restartFromStored_;
    StorageProblem problem_ = StorageProblem::None;
    int commits_ = 0;  // before the player could do anything
    bool isInitialized_ = false;
    bool isRestarting_ = false;
    bool isTold_ = false;
};

}  // namespace DeduzUrazod
