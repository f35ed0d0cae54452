-- All live events: the name of the folder, which is also the name of their timer and stored data, and their settings.
-- Remote values (docs/names.md) switch an event on and set its first level and its duration. Of several that may begin,
-- the one that ended longest ago does; those that the player hasn't seen yet come first, in this order.
import("Game", "Game.GameEvents")

events = {
  { "event_merge_miner", { Type = GameEventId.MergeMiner } },
  { "event_boardgame", { Type = GameEventId.BoardGame } },
  { "event_golden_pass", { Type = GameEventId.GoldenPass } },
  { "event_collect_rewards", { Type = GameEventId.CollectRewards } },
  { "event_merge_tournament", { Type = GameEventId.MergeTournament } },
  { "event_endgame_tournament_b", { Type = GameEventId.EndgameTournamentB } },  -- its folder has no "_b"
  { "event_piggy_bank", { Type = GameEventId.PiggyBank } },
  { "event_rewards_marathon", { Type = GameEventId.RewardsMarathon } },
  { "event_ads_marathon", { Type = GameEventId.AdsMarathon } },
}
