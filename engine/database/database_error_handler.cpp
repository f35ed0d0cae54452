/*
 * Decides whether lost changes lead to a restart or to a message for the player. The members start
 * afresh with each handler, whereas `hasRestarted` outlives it, so a handler created later can
 * tell that a restart has already been tried.
 */
#include "engine/database/database_error_handler.h"

#include "engine/database/data_requester.h"

namespace DeduzUrazod {

static DatabaseErrorHandler* instance = nullptr;
static bool hasRestarted = false;  // because of lost changes, with no successful write since

DatabaseErrorHandler::DatabaseErrorHandler(std::function<void(StorageProblem)> notify,
                                           std::function<void()> restartFromStored)
    : notify_(std::move(notify)), restartFromStored_(std::move(restartFromStored)) {
    instance = this;
}

DatabaseErrorHandler::~DatabaseErrorHandler() {
    // A newer handler may have registered already, and the old one must not unregister it.
    if (instance == this) instance = nullptr;
}

DatabaseErrorHandler* DatabaseErrorHandler::Instance() { return instance; }

void DatabaseErrorHandler::NotifyPlayer() {
    if (!std::exchange(isNotified_, true)) notify_(problem_);
}

void DatabaseErrorHandler::EngineInitialized() {
    isInitialized_ = true;
    commits_ = DataRequesterLocal::Connection().Commits();
    // The disk may have room again, but after a rollback, nothing more is stored in this run.
    if (!hasLostChanges_) problem_ = StorageProblem::None;
    if (problem_ != StorageProblem::None) NotifyPlayer();
}

void DatabaseErrorHandler::StorageFailed(StorageProblem problem) {
    // The first problem is kept, so ChangesLost doesn't hide an earlier cause such as Full.
    if (problem_ == StorageProblem::None) problem_ = problem;
    if (isInitialized_) NotifyPlayer();
}

void DatabaseErrorHandler::ChangesLost() {
    hasLostChanges_ = true;
    const bool hasStored = isInitialized_ && DataRequesterLocal::Connection().Commits() > commits_;
    if (hasStored) hasRestarted = false;
    // The first rollback sets the flag and restarts; a second one without a new commit finds it
    // set and notifies. With a known problem, the flag isn't touched.
    if (problem_ != StorageProblem::None || std::exchange(hasRestarted, true))
        return StorageFailed(StorageProblem::ChangesLost);
    isRestarting_ = true;
    restartFromStored_();
}

bool DatabaseErrorHandler::TryShowAlertDialog() {
    if (problem_ != StorageProblem::None) NotifyPlayer();
    return isRestarting_ || problem_ != StorageProblem::None;
}

}  // namespace DeduzUrazod
