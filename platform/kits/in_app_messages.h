// Messages that a service shows over the game. The settings file can simulate one, with a button for its link:
//     "in_app_messages.Show": {"after": 5, "answer": {"text": "A gift!", "link": "n_rwrd?gold=5"}}
#pragma once
#include <string>

#include "platform/base/event.h"

namespace pond::in_app_messages {

bool IsShown();
// Each message raises OnShow, then OnButton if its button is pressed, then OnDismiss. If the game restarts in place
// meanwhile, the next run gets the remaining events.
Event<>& OnShow();
Event<const std::string&>& OnButton();  // with its link
Event<>& OnDismiss();

}  // namespace pond::in_app_messages
