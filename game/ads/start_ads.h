#pragma once

namespace Game {

// A step of the start: registers the service for ads, and decides when the phone's own one begins. Who saw an ad lately
// may want the next one soon; for others it would only cost them time.
void StartAds();

}  // namespace Game
