/*
 * Describes enumerations of the kits under type names that start with "Kits.", pairing a text with
 * each listed value. The texts are written out by hand, so renaming an enumerator in C++ leaves
 * its described name as it was. DescribeKits() holds one block per enumeration, and the blocks
 * don't depend on each other.
 */
#include "platform/kits/app_update.h"
#include "platform/kits/cloud.h"
#include "platform/kits/game_services.h"
#include "platform/kits/notifications.h"
#include "platform/kits/remote_config.h"
#include "platform/kits/store.h"
#include "platform/kits/tracking_consent.h"
#include "platform/outside/kit.h"
#include "platform/types/describe.h"

namespace pond {

void DescribeKits() {
    using notifications::Access;
    // The numbers that the header fixes for Access aren't repeated here, since the values are
    // taken from the enumerators. As in the other blocks, the compiler reports neither an
    // enumerator that is left out nor a text paired with the wrong one, so a new enumerator needs
    // a line here too.
    Enumeration<Access> access("Kits.NotificationAccess");
    access.value("NotDetermined", Access::NotDetermined);
    access.value("Denied", Access::Denied);
    access.value("Authorized", Access::Authorized);
    access.value("Provisional", Access::Provisional);

    using store::PurchaseState;
    Enumeration<PurchaseState> purchase("Kits.PurchaseState");
    purchase.value("Purchasing", PurchaseState::Purchasing);
    purchase.value("Purchased", PurchaseState::Purchased);
    purchase.value("Failed", PurchaseState::Failed);
    purchase.value("Restored", PurchaseState::Restored);
    purchase.value("Deferred", PurchaseState::Deferred);
    purchase.value("Refunded", PurchaseState::Refunded);

    using game_services::SignInStatus;
    Enumeration<SignInStatus> signIn("Kits.SignInStatus");
    signIn.value("Success", SignInStatus::Success);
    signIn.value("InternalError", SignInStatus::InternalError);
    signIn.value("Canceled", SignInStatus::Canceled);

    using app_update::Availability;
    Enumeration<Availability> update("Kits.UpdateAvailability");
    update.value("Unknown", Availability::Unknown);
    update.value("None", Availability::None);
    update.value("Available", Availability::Available);
    update.value("InProgress", Availability::InProgress);

    using tracking_consent::Status;
    // Several kits call their type just `Status`, so the described name has to say which one it
    // is.
    Enumeration<Status> tracking("Kits.TrackingStatus");
    tracking.value("NotDetermined", Status::NotDetermined);
    tracking.value("Restricted", Status::Restricted);
    tracking.value("Denied", Status::Denied);
    tracking.value("Authorized", Status::Authorized);

    // Written with its namespace because `Status` already means tracking_consent::Status in this
    // function; a second using declaration for that name wouldn't compile.
    Enumeration<cloud::Status> cloudStatus("Kits.CloudStatus");
    cloudStatus.value("Available", cloud::Status::Available);
    cloudStatus.value("Missing", cloud::Status::Missing);
    cloudStatus.value("Outdated", cloud::Status::Outdated);
    cloudStatus.value("Disabled", cloud::Status::Disabled);
    cloudStatus.value("Unknown", cloud::Status::Unknown);

    using remote::FetchStatus;
    Enumeration<FetchStatus> fetch("Kits.FetchStatus");
    fetch.value("NoFetchYet", FetchStatus::NoFetchYet);
    fetch.value("Success", FetchStatus::Success);
    fetch.value("Failure", FetchStatus::Failure);
}

}  // namespace pond
