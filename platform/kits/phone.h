// What the phone itself does for the game.
#pragma once
#include <string>

#include "platform/base/event.h"

namespace phone {

void OpenUrl(const std::string& url);  // in the browser, or in the store for its own addresses
void CopyText(const std::string& text);
// It runs short of memory and ends programs that keep too much.
Event<>& OnLowMemory();

}  // namespace phone
