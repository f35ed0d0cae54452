// The player's consent. He is asked once, before his first board (game/windows/win_consent.h).
#pragma once

class Preferences;

namespace Game::GameConsent {

bool IsPrivacyShown(const Preferences& preferences, bool otherwise = false);  // what holds while nothing is stored
bool IsAdsIdAgree(const Preferences& preferences);  // ads may use the advertising identifier; true until he says no
void Confirm(Preferences& preferences, bool agreesToAdsId);

}  // namespace Game::GameConsent
