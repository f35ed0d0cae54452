-- Event buttons next to the board: the Blossom Festival with the number of blossoms up to the next reward, which pulses
-- when some arrive, and the tournament for players who have completed all gardens.
local function event_button(p)
  return press{ p[1], sprite = "nav", icon = p.icon, inset = 8, x = p.x, hidden = true, sample = true,
    p.class, text{ p.label, Pointer{}, on = "lawn", size = 21, w = 100, bottom = -16, sample = p.shown }, p.inside }
end

return function()
  return {
    event_button{ "btnGoldenPass", icon = "icons:blossom", x = -158, label = "infoText", shown = "12 of 20",
      class = GoldenPassIngameButton{ eventName = "event_golden_pass", badgeName = "gp_new_item2",
        blossom = "effects/event_blossom", button = "." },
      inside = box{ "news", fill = 0, dot{ "badge", Badge{ badgeName = "gp_new_item2",
        secondBadgeName = "gp_new_item" }, top = -12, right = -10, hidden = true, sample = true } } },
    event_button{ "btnEndgameTournament", icon = "icons:endgame_tournament_icon", x = 158, label = "timerText",
      shown = "1d 9h",
      class = EndgameTournamentSceneButton{ button = ".", timerGo = "timerText", pointsIcon = "icon" } },
  }
end
