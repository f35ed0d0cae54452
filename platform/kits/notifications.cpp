/*
 * Simulates a system on which the player has allowed notifications: both access requests yield
 * Authorized by default. Schedule() is a request as well, so that a refusal can reach the caller
 * through its task, whereas CancelAll() is only logged.
 */
#include "platform/kits/notifications.h"

#include "platform/outside/kit.h"

namespace pond::notifications {

static constexpr Kit kit("notifications");

Task<Access> GetAccess() { return kit.Request("GetAccess", {}, Access::Authorized); }
Task<Access> AskForAccess(int options) {
    return kit.Request("AskForAccess", {{"options", options}}, Access::Authorized);
}

Task<> Schedule(Notification n) {
    return kit.Request("Schedule", {{"id", n.id},
                                    {"title", n.title},
                                    {"body", n.body},
                                    {"largeIcon", n.largeIcon},
                                    {"seconds", n.seconds},
                                    {"repeats", n.repeats}});
}

void CancelAll() { kit.LogCall("CancelAll"); }

}  // namespace pond::notifications
