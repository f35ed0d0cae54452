-- All live events, by the names of their folders, their timers and what is stored of them. Each is switched on, and told
-- from which level and how long, by its remote values: app_config and a settings file's "remote". After its last prize was
-- reached it stays away for the hours of its CoolDown; with Single = true it comes only once.
import("Game", "Game.GameEvents")

events = {
  { "event_merge_miner", { Type = GameEventId.MergeMiner } },
  { "event_golden_pass", { Type = GameEventId.GoldenPass } },
  { "event_boardgame", { Type = GameEventId.BoardGame } },
  -- Its days of the week go on after that; the next ones come four days after they end.
  { "event_collect_rewards", { Type = GameEventId.CollectRewards, CoolDown = 96 } },
  { "event_merge_tournament", { Type = GameEventId.MergeTournament } },
  { "event_endgame_tournament_b", { Type = GameEventId.EndgameTournamentB } },  -- in the folder without the "_b"
  { "event_piggy_bank", { Type = GameEventId.PiggyBank } },
  { "event_rewards_marathon", { Type = GameEventId.RewardsMarathon } },
  { "event_ads_marathon", { Type = GameEventId.AdsMarathon } },
}
