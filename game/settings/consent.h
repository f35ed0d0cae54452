// The player's consent. It is asked for once, before the first board (game/windows/win_consent.h).
#pragma once

class Preferences;

namespace Game::GameConsent {

bool IsPrivacyShown(const Preferences& preferences, bool otherwise = false);  // what holds while nothing is stored
bool IsAdsIdAgree(const Preferences& preferences);  // ads may use the advertising identifier; true until it is denied
void Confirm(Preferences& preferences, bool agreesToAdsId);

}  // namespace Game::GameConsent
