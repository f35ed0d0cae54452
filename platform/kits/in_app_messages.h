// Messages that a service shows over the game. The settings file makes the stand-in show one, with a button that leads
// to its link: "in_app_messages.Show": {"after": 5, "answer": {"text": "A gift!", "link": "n_rwrd?gold=5"}}
#pragma once
#include "platform/base/event.h"

namespace in_app_messages {

bool IsShown();
// Each message is shown, its button may be pressed, and it is dismissed: by the next run of the game if a restart in
// place came between.
Event<>& OnShow();
Event<const std::string&>& OnButton();  // with its link
Event<>& OnDismiss();

}  // namespace in_app_messages
