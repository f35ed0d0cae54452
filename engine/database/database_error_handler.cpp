#include "engine/database/database_error_handler.h"

namespace DeduzUrazod {

static DatabaseErrorHandler* instance = nullptr;

DatabaseErrorHandler::DatabaseErrorHandler(std::function<void()> showNoDiskSpace,
                                           std::function<void()> restartFromStored)
    : showNoDiskSpace_(std::move(showNoDiskSpace)), restartFromStored_(std::move(restartFromStored)) {
    instance = this;
}

DatabaseErrorHandler::~DatabaseErrorHandler() {
    if (instance == this) instance = nullptr;
}

DatabaseErrorHandler* DatabaseErrorHandler::Instance() { return instance; }

void DatabaseErrorHandler::ShowNoDiskSpace() {
    if (!std::exchange(isShown_, true)) showNoDiskSpace_();
}

void DatabaseErrorHandler::EngineInitialized() {
    isInitialized_ = true;
    if (hasLostChanges_) ChangesLost();
}

void DatabaseErrorHandler::InsufficientStorageErrorOccurred() {
    isStorageFull_ = true;
    if (isInitialized_) ShowNoDiskSpace();
}

void DatabaseErrorHandler::ChangesLost() {
    hasLostChanges_ = true;
    if (!isInitialized_) return;
    // On a full disk restarting wouldn't help.
    isStorageFull_ ? ShowNoDiskSpace() : restartFromStored_();
}

bool DatabaseErrorHandler::TryShowAlertDialog() {
    if (isStorageFull_) ShowNoDiskSpace();
    return isStorageFull_;
}

}  // namespace DeduzUrazod
