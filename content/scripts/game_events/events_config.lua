-- All live events, by the names of their folders, their timers and what is stored of them. Each is switched on, and told
-- from which level and how long, by its remote values: app_config and a settings file's "remote".
import("Game", "Game.GameEvents")

events = {
  { "event_merge_miner", { Type = GameEventId.MergeMiner } },
  { "event_golden_pass", { Type = GameEventId.GoldenPass } },
  { "event_boardgame", { Type = GameEventId.BoardGame } },
  { "event_collect_rewards", { Type = GameEventId.CollectRewards } },
  { "event_merge_tournament", { Type = GameEventId.MergeTournament } },
  { "event_endgame_tournament_b", { Type = GameEventId.EndgameTournamentB } },
  { "event_piggy_bank", { Type = GameEventId.PiggyBank } },
  { "event_rewards_marathon", { Type = GameEventId.RewardsMarathon } },
  { "event_ads_marathon", { Type = GameEventId.AdsMarathon } },
}
