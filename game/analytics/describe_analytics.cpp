#include "game/analytics/player_activity_inspector.h"

using namespace Game;

void DescribeAnalytics() { PlayerActivityInspector::Describe(); }
