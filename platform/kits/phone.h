// Functions of the device, except for its screen and sound. On the desktop, each call is logged in outside.jsonl; links
// are only opened, and texts only copied, if there is a visible window. The settings file can answer:
//     "phone.SafeArea": {"y": 0.03, "width": 1, "height": 0.93}     area without notches and bars, from 0 to 1
//     "phone.ScreenSize": {"x": 1080, "y": 2400}                    in pixels, if there is no visible window
//     "phone.StartLink": "pondra://n_rwrd?gold=5"
//     "phone.Link": {"after": 20, "answer": "pondra://n_rwrd?gold=5"}
//     "phone.LowMemory": {"after": 20}                              simulates a shortage of memory
#pragma once
#include <string>

#include "platform/base/event.h"
#include "platform/base/math.h"

namespace pond {
struct Device;
}

namespace pond::phone {

void ReadDevice(Device& device);  // fills in what the system reports about the device
// Returns what connects the device: "none", "carrier" or "local", as in Device. Queried every second.
std::string Network();

enum class Haptic { Light, Medium, Heavy, Selection, Success, Warning, Failure, Long };
void Vibrate(Haptic haptic);

void CopyText(const std::string& text);  // to the clipboard
// Opens a URL in the browser or in the store's app. Returns false for any scheme other than https: and market:.
bool OpenUrl(const std::string& address);
void StayAwake(bool stays);  // keeps the screen on

Rect SafeArea();          // as fractions of the screen, from the lower left corner
Vector2 ScreenSize();     // in pixels; {} if the window determines it
std::string StartLink();  // that started the game, or empty

// Raised when the player has followed a link into the running game. Use App::OnLink, which also reports the first link.
Event<const std::string&>& OnLink();
// Raised when the system is about to kill apps: listeners should free memory that they can do without.
Event<>& OnLowMemory();

}  // namespace pond::phone
