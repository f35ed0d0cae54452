-- The event buttons at the right edge of the main screen. Only running events are visible. Their two columns end above
-- the signs of the gardens, even if many events run at once.
local way = include "parts/event_button"

return box{ "eventsAnim", Group{}, OffTheEdge{}, RectTransformAnim{ shiftVector = { 124, 0 } }, right = 18, top = 122,
  w = 192, h = 466,
  row{ "events", right = 0, top = 0, gap = 24, align = "top",
    column{ gap = 18,
      way{ "btnRewardsMarathon", event = "event_rewards_marathon", icon = "icons:parcel", time = "5:07" },
      way{ "btnCollectRewards", event = "event_collect_rewards", icon = "icons:basket" },
      way{ "btnAdsMarathon", event = "event_ads_marathon", icon = "icons:video" },
      way{ "btnBoardGame", event = "event_boardgame", icon = "icons:die" } },
    column{ gap = 18,
      way{ "btnMergeTournament", event = "event_merge_tournament", icon = "icons:merge_tournament_icon",
        time = "18:32", badge = "mt_reward_ready", waits = true },
      way{ "btnEndgameTournament", event = "event_endgame_tournament", icon = "icons:endgame_tournament_icon",
        class = "EndgameTournamentButton" },
      way{ "btnMergeMiner", event = "event_merge_miner", icon = "icons:pick", time = "3d 4h",
        badge = "merge_miner_new_item", waits = true },
      way{ "btnPiggyBank", event = "event_piggy_bank", icon = "icons:piggy", class = "PiggyBankButton",
        info = "32 of 150" },
      way{ "btnGoldenPass", event = "event_golden_pass", icon = "icons:blossom", class = "GoldenPassButton",
        time = "2d 14h", info = "12 of 20", badge = "gp_new_item", second = "gp_new_item2", news = true } } } }
