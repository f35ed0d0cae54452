local info = include "parts/event_info"

return info{ "WinCollectRewardsEventFinish", class = "WindowAbstract", group = "collect_rewards_event_win", close = false }
