-- While the game starts: the guests wave from their boat. Its picture covers screens of every shape, with their faces in
-- view, where its pivot is; the name hangs at the top, the bar stands at the bottom. As long as nobody knows how far it
-- is, a water lily turns there.
local places = include "parts/places/boat"

-- The boat rocks, and one after the other waves.
local function boat()
  local rocking = { { 0, 0 }, { 2, 5, "inOutSine" }, { 4, 0, "inOutSine" } }
  local moves = { "idle", seconds = 4, loop = true, back = { y = rocking }, front = { y = rocking } }
  local arms = each(places, function(place, i)
    local name, x, y = table.unpack(place)
    local t, out = 0.3 * i, x < 0 and 14 or -14
    moves[name] = { y = rocking, turn = { { t, 0 }, { t + 0.25, -out, "inOutSine" }, { t + 0.5, out, "inOutSine" },
      { t + 0.75, -out, "inOutSine" }, { t + 1.1, 0, "inOutSine" } } }
    return picture{ name, sprite = "title:arm_" .. name, x = x, y = y + 80, pivot = { 0.5, 30 / 220 } }
  end)
  return skeleton{ "boat", w = 740, h = 430, y = -494,
    picture{ "back", sprite = "title:boat_back", y = 129 }, arms, picture{ "front", sprite = "title:boat", y = 125 },
    clip(moves) }
end

-- Windows of the start lie above it. Once there is a scene to cover, the program puts it above everything.
return function() return box{ "loading_start", Canvas{ sorted = true, order = 50 }, fill = 0,
  LoadingScreenInitial{ canvasRt = ".", regularLoadingScreen = "loading_next" },
  box{ "lsObject", fill = 0,
    picture{ "backRt", sprite = "title:pond", w = 1152, h = 1712, scale = 0.8973, pivot = { 0.5, 0.28 }, boat() },
    picture{ sprite = "title:logo", top = 78, scale = 1.08 },
    picture{ "lsSpinner", ImageSpinner{}, sprite = "loading:turning", bottom = 40, scale = 0.9, hidden = true },
    swim{ "lsBar", w = 560, bottom = 92, sample = 0.62 },
    text{ "lsCaption", on = "lawn", size = 30, bottom = 44, w = 700, fit = true, sample = "Waking up the garden ..." },
    text{ "lsInfoText", on = "lawn", size = 22, bottom = 16, w = 700, fit = true } },
} end
