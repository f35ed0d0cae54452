#include "game/analytics/player_activity_inspector.h"

namespace Game {

void DescribeAnalytics() { PlayerActivityInspector::Describe(); }

}  // namespace Game
