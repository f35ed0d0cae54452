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

void DatabaseErrorHandler::InsufficientStorageErrorOccurred() {
    isStorageFull_ = true;
    if (isInitialized_) showNoDiskSpace_();
}

void DatabaseErrorHandler::ChangesLost() {
    // A full disk has its own dialog, and restarting wouldn't help.
    if (isInitialized_ && !isStorageFull_) restartFromStored_();
}

bool DatabaseErrorHandler::TryShowAlertDialog() {
    if (isStorageFull_) showNoDiskSpace_();
    return isStorageFull_;
}

}  // namespace DeduzUrazod
