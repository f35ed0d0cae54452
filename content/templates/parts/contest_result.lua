-- The result of a tournament: the player's rank, points and rewards. Takes the window's name and class, and
--   group       its pictures, among them "event_image"
--   icon        of the points
--   sample      { rank, name, points, text, picture, amount, picture, amount ... }
local place, reward, light = include "parts/contest_place", include "parts/reward", include "parts/light"

-- Drops in and swings, in front of turning rays and confetti.
local function rosette(i)
  return { light(420, "#FFE07A", "#FFF6C8", { y = 24 }),
    particles{ "paper", count = 36, seconds = 0.2, delay = 0.25, sprites = { "leaf", "dot", "star" }, y = 24,
      colors = { "#FFD65C", "#42C9B4", "#FF8FB5", "#FFFFFF" }, life = { 1, 1.8 }, speed = { 240, 460 }, angle = { 20, 160 },
      gravity = -420, drag = 1.2, size = { 12, 24 }, spin = { -360, 360 }, alpha = { { 0, 1 }, { 0.7, 1 }, { 1, 0 } } },
    skeleton{ "medal", w = 180, h = 220, picture{ "rosette", sprite = "contests:place_" .. i, pivot = { 0.5, 0.9 } },
      clip{ "start", seconds = 1.3, rosette = {
        scale = { { 0, 2.2 }, { 0.3, 0.92, "inQuad" }, { 0.45, 1.06, "outQuad" }, { 0.6, 1, "inOutSine" } },
        alpha = { { 0, 0 }, { 0.15, 1 } },
        turn = { { 0.3, 0 }, { 0.5, 7, "outSine" }, { 0.75, -4, "inOutSine" }, { 1, 2, "inOutSine" },
          { 1.3, 0, "inOutSine" } } } } } }
end

return function(p)
  local name, sample = p[1], p.sample
  return window{ name, w = 732, color = "teal", title = "@" .. name .. ":TITLE", close = false, gap = 16,
    pad = { 34, 30, 34, 38 },
    picture{ "backImage", sprite = p.group .. ":event_image",
      box{ bottom = -116, w = 180, h = 220, place{ size = { 180, 220 }, rosette = rosette, disc = "contests:place_other",
        discSize = 180, up = 26, letters = 72, on = "wood", place = sample[1] } } },
    space{ h = 92 },
    text{ "playerNameText", wide = true, size = 38, fit = true, sample = sample[2] },
    row{ gap = 8, picture{ sprite = p.icon, size = 46 }, text{ "scoreText", size = 34, sample = sample[3] } },
    text{ "text", wide = true, wrap = true, size = 30, sample = sample[4] },
    grid{ "rewardPanel", RewardsPanel{}, cell = { 144, 144 }, gap = { 18, 18 }, columns = 4, align = "center",
      sample = each((#sample - 4) // 2, function(i) return reward(sample[3 + 2 * i], sample[4 + 2 * i], i == 1) end) },
    template(reward(nil, nil, false, "rewardPrefab")),
    button{ "btnOk", large = true, sample = "Take it" } }
end
