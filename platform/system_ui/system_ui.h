// Dialogs of the phone itself above the game, and advertisements, for which there is a stand-in. They are
// drawn over everything with a font of their own, and while one is open it hears the player and the game doesn't. So
// they work before any content is loaded and while the game has switched off its input.
//
//     system_ui::ShowDialog({.message = "Leave?", .yes = "Leave", .no = "Stay"}, [](DialogAnswer answer) { ... });
//
// Both calls return at once; answers come when a later frame begins. Instead of the player the settings file can answer
// (see platform/outside/kit.h): "dialogs.Show": "No", "ads.Show": ["Rewarded", "Failed"].
#pragma once
#include "platform/base/action.h"
#include "platform/render/draw_list.h"

namespace system_ui {

struct Dialog {
    std::string title;  // may be empty
    std::string message;
    std::string yes = "OK";
    std::string no;  // empty: there is only one button
};
enum class DialogAnswer { Yes, No, Closed };  // Closed: by the back key, where there are two buttons
void ShowDialog(Dialog dialog, Action<DialogAnswer> onAnswer = {});

enum class AdKind { Interstitial, Rewarded };
enum class AdEvent { Opened, Rewarded, Closed, Failed };  // Failed: it was never to be seen
// The reward comes before the ad is closed, but with "RewardedLate" after it.
void ShowAd(AdKind kind, Action<AdEvent> onEvent, std::string placement = {});  // placement: what it is shown for

// For whoever draws the frames: over what the game has painted.
void Paint(gfx::Device& device, gfx::DrawList& list);

// For lists of steps: the pixel to press for the button with this text. Nothing when it can't be pressed.
std::optional<Vector2> FindButton(std::string_view text);

}  // namespace system_ui
