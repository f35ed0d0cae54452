-- An item on the board. Everything that can cover it is a hidden child. Glow, bolt and sparkle of an emitter belong to
-- its idle animation; lock and level of a closed cell belong to the picture of the blocker.
local item = include "parts/item"

return function(name)
  return item{ name, component "Game.MergeGames.MergeGame.UiBoardItem"{ group = "." }, Group{},
    picture{ "webObject", sprite = "web", hidden = true },
    picture{ "boxLock", sprite = "icons:lock", size = 32, x = 23, y = -23, hidden = true },
    box{ "bubble", size = 96, hidden = true },
    picture{ "timerBack", sprite = "emitter_timer_back", x = 22, y = -22, hidden = true,
      picture{ "timerFill", sprite = "emitter_timer", fill = 0, fillKind = "around", part = 0.7 } },
    picture{ "mtIcon", sprite = "icons:merge_tournament_icon", size = 34, x = -31, y = 30, hidden = true },
    picture{ "taskMark", sprite = "tick", x = 33, y = -32, hidden = true },
    picture{ "blocker", sprite = "closed", hidden = true },
  }
end
