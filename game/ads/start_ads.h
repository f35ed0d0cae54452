#pragma once

namespace Game {

// A startup step: registers the ad manager, and decides when the device's ad service starts. Players who saw an ad
// recently may want the next one soon; for others an early start would only cost time.
void StartAds();

}  // namespace Game
