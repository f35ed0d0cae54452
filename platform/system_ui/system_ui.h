// The system's dialogs, and simulated ads. They are drawn over the game with a font of their own.
// While one is open it receives all input instead of the game, so they work before any content is loaded and while the
// game's input is switched off.
//
//     system_ui::ShowDialog({.message = "Leave?", .yes = "Leave", .no = "Stay"}, [](DialogAnswer answer) { ... });
//
// Both calls return at once, and the callbacks run at the beginning of a later frame. The settings file can answer
// instead of the player (see platform/outside/kit.h): "dialogs.Show": "No", "ads.Show": ["Rewarded", "Failed"].
#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "platform/base/action.h"
#include "platform/render/draw_list.h"

namespace pond::system_ui {

struct Dialog {
    std::string title;  // may be empty
    std::string message;
    std::string yes = "OK";
    std::string no;  // empty: only one button
};
enum class DialogAnswer { Yes, No, Closed };  // Closed: with the back key, if there are two buttons
void ShowDialog(Dialog dialog, Action<DialogAnswer> onAnswer = {});

enum class AdKind { Interstitial, Rewarded };
enum class AdEvent { Opened, Rewarded, Closed, Failed };  // Failed: it was never shown
// The reward comes before the ad is closed, or after it with "RewardedLate".
void ShowAd(AdKind kind, Action<AdEvent> onEvent, std::string placement = {});  // `placement`: what it is shown for

// Draws the open panel over the game; called in every frame.
void Paint(gfx::Device& device, gfx::DrawList& list);

// For lists of steps: the pixel at which to press the button with this text. Empty if it can't be pressed.
std::optional<Vector2> FindButton(std::string_view text);

}  // namespace pond::system_ui
