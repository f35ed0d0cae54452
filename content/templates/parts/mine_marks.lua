-- Marks on items of the mine's board: needed to open something, contains more, resting or in production.
local marks = {}

function marks.task(name) return picture{ name, sprite = "tick", size = 30, x = 33, y = -32 } end

-- Pulses now and then.
function marks.more(name)
  return skeleton{ name, size = 96, picture{ "mark", sprite = "mine_screen:more", size = 36, x = 31, y = 31 },
    clip{ "idle", seconds = 2.4, loop = true, mark = {
      scale = { { 0, 1 }, { 0.16, 1.22, "outBack" }, { 0.34, 0.94, "inOutSine" }, { 0.5, 1, "inOutSine" } } } } }
end

-- A timer that has just started isn't quite empty.
local waits = component "Game.MergeGames.MergeMiner.UiBoardItemTimer"{ fillImage = "fillImage", fillOffsetStart = 0.05 }

-- `part` is the elapsed share of the time.
function marks.timer(name, part)
  return picture{ name, waits, sprite = "mine_screen:timer", w = 84, h = 26,
    bottom = 0,
    picture{ "fillImage", sprite = "mine_screen:timer_fill", fill = { 14, 5, 5, 5 }, fillKind = "right",
      part = part or 0.3 },
    picture{ sprite = "mine_screen:timer_clock", size = 38, left = -10 } }
end

-- While an item is in production, its picture fills from the bottom above a pale copy.
function marks.fill(name, sprite, part)
  return box{ name, waits, size = 96,
    picture{ "fillImage", size = 84, y = 2, fillKind = "up", part = part or 0.5, sample = sprite } }
end

return marks
