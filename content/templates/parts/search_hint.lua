-- The hint around a hidden object: light, a ring and four sparkles, each { x, y, size }.
local sparkles = { { -48, 38, 42 }, { 50, 24, 34 }, { 30, -48, 40 }, { -40, -40, 28 } }

return function()
  local moves = { "start", seconds = 1.4,
    light = { alpha = { { 0, 0 }, { 0.4, 1, "outQuad" }, { 1.4, 0, "inOutSine" } } },
    ring = { scale = { { 0, 1.7 }, { 0.4, 1, "outBack" }, { 1.4, 1.08 } },
      alpha = { { 0, 0 }, { 0.2, 1 }, { 1.1, 1 }, { 1.4, 0 } } } }
  local shown = each(sparkles, function(one, i)
    local name, from = "sparkle" .. i, 0.1 + i * 0.14
    moves[name] = { turn = { { from, -40 }, { from + 0.7, 40 } },
      scale = { { from, 0 }, { from + 0.25, 1, "outBack" }, { from + 0.7, 0, "inQuad" } } }
    return picture{ name, sprite = "icons:sparkle", x = one[1], y = one[2], size = one[3] }
  end)
  return skeleton{ "search_hint", size = 160, picture{ "light", sprite = "glow", size = 170, tint = "#FFF3A058" },
    picture{ "ring", sprite = "ring", size = 116, tint = "#FFFFFFD0" }, shown, clip(moves) }
end
