local info = include "parts/event_info"

return info{ "WinCollectRewardsEventFinish", group = "collect_rewards_event_win", close = false }
