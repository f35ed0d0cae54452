#include "platform/base/describe.h"
#include "platform/kits/kit.h"
#include "platform/kits/notifications.h"

void DescribeKits() {
    using notifications::Access;
    Enumeration<Access> access("Kits.NotificationAccess");
    access.value("NotDetermined", Access::NotDetermined);
    access.value("Denied", Access::Denied);
    access.value("Authorized", Access::Authorized);
    access.value("Provisional", Access::Provisional);
}
