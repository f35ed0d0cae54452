#include "platform/kits/notifications.h"

#include "platform/outside/kit.h"

namespace notifications {

static constexpr Kit kit("notifications");

Task<Access> GetAccess() { return kit.Ask("GetAccess", {}, Access::Authorized); }
Task<Access> AskForAccess(int options) { return kit.Ask("AskForAccess", {{"options", options}}, Access::Authorized); }

Task<> Schedule(Notification n) {
    return kit.Ask("Schedule", {{"id", n.id},
                                {"title", n.title},
                                {"body", n.body},
                                {"largeIcon", n.largeIcon},
                                {"seconds", n.seconds},
                                {"repeats", n.repeats}});
}

void CancelAll() { kit.Tell("CancelAll"); }

}  // namespace notifications
