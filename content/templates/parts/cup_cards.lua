-- The cards of both tournaments beside the orders. At most one of them is running at a time.
local cup_card = include "parts/cup_card"

return {
  cup_card{ "showCard", event = "event_merge_tournament", class = "MergeTournamentPanel", guest = "koala",
    icon = "icons:merge_tournament_icon", gifts = "mt_reward_ready" },
  cup_card{ "harvestCard", event = "event_endgame_tournament", class = "EndgameTournamentPanel", guest = "lion",
    icon = "icons:endgame_tournament_icon" },
}
