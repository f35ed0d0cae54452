-- The window of a pass, over the whole screen: scenery at the top, guests who look over the edge of the list, and the
-- rewards. Takes
--   the window's name and class (WinGoldenPass)
--   scenery     the upper 700 of the screen; `ground` is the colour below it
--   sides       the pictures beside the list on wide screens
--   position    the stored value with the scroll position of the list
--   key         the icon of the points
--   left, right, chest   the guests, and what is between them
--   air         particles in the scenery
--   sample      { number, value, text, time, bought, steps = { see parts/pass_row, ... } }
local pass_row, host, wide = include "parts/pass_row", include "parts/host", include "parts/wide"

-- A chest with twinkling gold
local function chest(sprite)
  return picture{ sprite = sprite, size = 190, top = 214, particles{ y = 20, sprites = { "spark" },
    colors = { "#FFFFFF", "#FFF3A6" }, loop = true, rate = 1.6, seconds = 3, life = { 0.5, 0.8 }, size = { 16, 30 },
    area = { 130, 60 }, scale = { { 0, 0 }, { 0.4, 1, "outQuad" }, { 1, 0, "inQuad" } } } }
end

-- The progress to the next reward. After the last one, it is hidden and uncovers the text behind its bar.
local function next_reward(p, sample)
  return row{ "progressPanel", top = 424, h = 64, gap = 12, picture{ sprite = p.key, size = 62 },
    progress{ "progressSlider", label = "progressText", color = "violet", w = 420, value = sample.value,
      sample = sample.text },
    step{ label = "indexText", sample = sample.number } }
end

-- The headings of both halves, and the beginning of the line.
local function heads(sample)
  return box{ top = 500, w = 704, h = 56,
    row{ left = 0, w = 320, h = 52, gap = 8, picture{ sprite = "icons:gift", size = 40 },
      text{ size = 30, text = "@events:FREE" } },
    row{ right = 0, w = 320, h = 52, gap = 8, on = "violet", picture{ sprite = "icons:pass", size = 52 },
      text{ size = 30, text = "@events:PASS" } },
    picture{ "scLineInComplete", sprite = "pass_line", top = 18, bottom = -14 },
    picture{ "scLineComplete", sprite = "pass_line_done", top = 18, bottom = -14, hidden = true,
      sample = sample.steps[1].state and true or nil } }
end

return function(p)
  local name, sample = p[1], p.sample
  return box{ name, WinPass{ scrollPosition = p.position, reachedEffect = "effects/pass_step", opensEffect = "effects/pass_opens" }, Group{}, WindowFadeAnimation{}, fill = 0,
    picture{ sprite = "white", tint = p.ground, fill = 0, clicks = true },
    p.sides and wide{ sprite = p.sides, top = 699 }, wide{ sprite = p.scenery, top = 0 }, p.air,
    box{ "page", OffTheEdge{}, w = 768, top = 0, bottom = 0,
      p.left and host(p.left, 246, 3.4, { left = 39, top = 126 }),
      p.right and host(p.right, 246, 4, { right = 39, top = 126 }), chest(p.chest),
      picture{ sprite = "window_violet", left = 6, right = 6, top = 392, bottom = 8 },
      picture{ sprite = "band_violet", right = 30, w = 354, top = 500, bottom = 118 },
      scroll{ "itemsScrollRect", Group{}, name = "itemsContent", soft = true, left = 22, right = 22, top = 552, bottom = 122,
        gap = 0, pad = { 10, 4, 10, 10 },
        sample = each(sample.steps, function(step) return pass_row("row", step) end) },
      heads(sample),
      text{ top = 436, w = 400, h = 40, fit = true, size = 28, text = "@events:ALL_REACHED" }, next_reward(p, sample),
      ribbon{ text = "@" .. name .. ":TITLE", color = "violet", w = 500, top = 22 },
      time{ label = "timerText", color = "violet", top = 122, sample = sample.time },
      press{ "btnInfo", Group{}, sprite = "info", left = 24, top = 44, w = 52, h = 52 },
      press{ "btnClose", sprite = "close", right = 18, top = 40 },
      row{ bottom = 48, gap = 10, picture{ sprite = "tick", size = 34 }, text{ size = 27, text = "@events:HAS_PASS" } },
      button{ "btnActivate", Group{}, color = "gold", text = "@events:GET_PASS", w = 400, bottom = 34, size = 34 } },
    box{ "effects", EffectLayer{}, fill = 0 },
    template(pass_row "itemPrefab") }
end
