// The phone itself, beyond its screen and its sounds. On the desktop each call is a line of outside.jsonl; links open
// and texts are copied where there is a window. The settings file answers
//     "phone.SafeArea": {"y": 0.03, "width": 1, "height": 0.93}     what no notch or bar covers, in shares of the screen
//     "phone.ScreenSize": {"x": 1080, "y": 2400}                    in pixels, where no window is shown
//     "phone.StartLink": "pondra://n_rwrd?gold=5"
//     "phone.LowMemory": {"after": 20}                              when memory runs low
#pragma once
#include "platform/base/event.h"
#include "platform/base/math.h"

namespace phone {

enum class Haptic { Light, Medium, Heavy, Selection, Success, Warning, Failure, Long };
void Vibrate(Haptic haptic);

void CopyText(const std::string& text);  // to the clipboard
// In the browser or the store's app. Only https: and market: addresses are opened: false for any other.
bool OpenUrl(const std::string& address);
void StayAwake(bool stays);  // the screen doesn't go dark by itself

Rect SafeArea();          // in shares of the screen, from the lower left
Vector2 ScreenSize();     // in pixels; {} when only the window knows it
std::string StartLink();  // that started the game, or nothing; later ones are told by App::OnLink

// The system is about to end programs: whoever can spare memory gives it back.
Event<>& OnLowMemory();

}  // namespace phone
