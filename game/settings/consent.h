// The player's consent, for which they are asked once, before the first board (game/windows/win_consent.h).
#pragma once
#include "platform/base/namespace.h"

namespace pond {
class Preferences;
}

namespace Game::GameConsent {

bool IsPrivacyShown(const Preferences& preferences, bool fallback = false);  // `fallback` if nothing is stored
bool IsAdsIdAgree(const Preferences& preferences);  // whether ads may use the advertising ID; true by default
void Confirm(Preferences& preferences, bool agreesToAdsId);

}  // namespace Game::GameConsent
