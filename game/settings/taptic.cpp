/*
 * Plays a feedback as a platform vibration if the options allow it. On devices that can't do short
 * vibrations, it switches the option off instead.
 */
#include "game/settings/taptic.h"

#include "game/settings/game_options.h"
#include "platform/base/texts.h"
#include "platform/kits/phone.h"
#include "platform/outside/environment.h"

namespace Game {

namespace {

phone::Haptic HapticOf(TapticFeedback feedback) {
    switch (feedback) {
        case TapticFeedback::Failure: return phone::Haptic::Failure;
        case TapticFeedback::Heavy: return phone::Haptic::Heavy;
        case TapticFeedback::Light: return phone::Haptic::Light;
        case TapticFeedback::Medium: return phone::Haptic::Medium;
        case TapticFeedback::Selection: return phone::Haptic::Selection;
        case TapticFeedback::Success: return phone::Haptic::Success;
        case TapticFeedback::Warning: return phone::Haptic::Warning;
        // Also catches numbers outside the enumeration.
        default: return phone::Haptic::Long;
    }
}

// These devices vibrate for seconds instead of a moment.
bool IsUnfit(const Device& device) {
    // SDK 26 and 27 are Android 8.0 and 8.1. The lower case makes "SAMSUNG" and "Samsung" match
    // alike.
    return InLowerCase(device.model).contains("samsung") && (device.sdk == 26 || device.sdk == 27);
}

}  // namespace

void TapticHelper::Play(TapticFeedback feedback) {
    if (!options_->VibrationEnabled()) return;
    // Changes the setting itself, so later calls already end at the check above. If the player
    // enables it again, the next feedback disables it again.
    if (IsUnfit(TheEnvironment().device)) return options_->SetVibrationEnabled(false);
    phone::Vibrate(HapticOf(feedback));
}

}  // namespace Game
