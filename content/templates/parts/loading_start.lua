-- The loading screen at the start: the guests wave from their boat. The picture covers all aspect ratios, with the
-- faces, where its pivot is, always in view. The logo is at the top, the progress bar at the bottom; while the progress
-- is unknown, a water lily turns there.
local places = include "parts/places/boat"

-- The boat rocks, and the guests wave one after the other.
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

-- Below the windows that open during the start. When the first scene is loaded, C++ moves it above everything.
return function() return box{ "loading_start", Canvas{ sorted = true, order = 50 }, fill = 0,
  LoadingScreenInitial{ canvasRt = ".", regularLoadingScreen = "loading_next" },
  box{ "lsObject", fill = 0,
    picture{ "backRt", sprite = "title:pond", w = 1152, h = 1712, scale = 0.8973, pivot = { 0.5, 0.28 }, boat() },
    picture{ sprite = "title:logo", top = 78, scale = 1.08 },
    box{ "progress", OffTheEdge{}, w = 768, h = 160, bottom = 0,
      picture{ "lsSpinner", ImageSpinner{}, sprite = "loading:turning", bottom = 40, scale = 0.9, hidden = true },
      swim{ "lsBar", w = 560, bottom = 92, sample = 0.62 },
      text{ "lsCaption", on = "lawn", size = 30, bottom = 44, w = 700, fit = true, sample = "Waking up the garden ..." },
      text{ "lsInfoText", on = "lawn", size = 22, bottom = 16, w = 700, fit = true } } },
} end
