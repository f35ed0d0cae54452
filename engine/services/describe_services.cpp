#include "engine/services/local_notifications.h"
#include "engine/services/requests/network_reachability.h"

namespace DeduzUrazod {

void DescribeServices() {
    LocalNotificationProvider::Describe();
    NetworkReachabilityService::Describe();
}

}  // namespace DeduzUrazod
