/*
 * Stores the player's answers in the preferences as 1 or 0; a stored number other than 1 reads as
 * no.
 */
#include "game/settings/consent.h"

#include "platform/preferences/preferences.h"

namespace Game::GameConsent {
namespace {

constexpr const char *shownKey = "PrivacyShown", *adsIdKey = "AdsIdAgree";

}  // namespace

bool IsPrivacyShown(const Preferences& preferences, bool fallback) {
    return preferences.GetInt(shownKey, fallback ? 1 : 0) == 1;
}
bool IsAdsIdAgree(const Preferences& preferences) { return preferences.GetInt(adsIdKey, 1) == 1; }

void Confirm(Preferences& preferences, bool agreesToAdsId) {
    preferences.SetInt(adsIdKey, agreesToAdsId ? 1 : 0);
    // Written last, so the shown mark follows the answer it stands for.
    preferences.SetInt(shownKey, 1);
}

}  // namespace Game::GameConsent
