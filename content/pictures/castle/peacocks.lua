-- The peacocks' lawn: striped grass, a blue peacock that displays its tail, a small white one. Origin: its centre.
local cos, sin, pi = math.cos, math.sin, math.pi

-- `tail`: the fill of each fan, the longest first; `eyes`: the colours of the eyespots, from outside to inside
local blue = {
  tail = { "#7FD36A #2F9C6E #14656A", "#A6E06C #37AD78 #177070", "#C6EC7A #4CC08A #1C8580" },
  eyes = { "#FFE98A #E5A93A", "#58E0E0 #1FA6C8", "#3F4FC8 #22247E" }, quill = "#D8EC7A",
  body = "#6FE8FF #1E96E8 #1238AC", shade = "#0E2268", face = "#FFFFFF", crown = "#3FC2E8 #1C5DB8",
}
local white = {
  tail = { "#FFFFFF #F3E7E0 #CDB9CC", "#FFFFFF #FBF1EA #DCCBD8", "#FFFFFF #FFF8F2 #EADCE2" },
  eyes = { "#FFF2C4 #F2D08A", "#FFFFFF #F5E6EE", "#FFD98A #E8AE4A" }, quill = "#FFFFFF",
  body = "#FFFFFF #FFF6EE #D6C3D4", shade = "#8A6A98", face = "#FFE9C8", crown = "#FFF0C0 #F0C060",
}

local function feather(angle, long, w, fill, look)
  local tip = -long - w * 0.2
  local form = trace("M0 0Q# # # #Q# # 0 #Q# # # #Q# # 0 0Z", -w * 0.2, -long * 0.5, -w, w * 1.1 - long, -w, tip,
    tip, w, tip, w, w * 1.1 - long, w * 0.2, -long * 0.5)
  local function eye(up, size, i) return ball(0, w * up - long, w * size, w * size * 1.1, look.eyes[i]) end
  return at(0, 0, solid(form, fill, { depth = w * 0.34, shade = look.shade, dark = 0.3, bright = 0.45 }) ..
    line(trace("M0 -20V#", w * 1.4 - long), look.quill, 1.3, { opacity = 0.6 }) ..
    eye(0.72, 0.62, 1) .. eye(0.8, 0.43, 2) .. eye(0.9, 0.26, 3), 1, angle)
end

-- Three fans: length and width of a feather, and their number
local function tail(look)
  return each({ { 104, 13, 15 }, { 80, 12, 12 }, { 57, 10.5, 9 } }, function(fan, k)
    local long, w, count = table.unpack(fan)
    return steps(count, function(i) return feather(-98 + 196 * i / (count - 1), long, w, look.tail[k], look) end)
  end)
end

local function head(look)
  return line("M4 -102L-4 -117M5 -102V-120M6 -102L14 -117", look.crown:match "%S+", 1.8) ..
    ball(-4, -118, 3, 3, look.crown) .. ball(5, -121, 3, 3, look.crown) .. ball(14, -118, 3, 3, look.crown) ..
    each({ 0, 11 }, function(x)
      return oval(x, -90, 8, 9, look.face) .. disc(x, -90, 2.7, "#241C3E") .. disc(x + 0.8, -91, 0.9, "#FFFFFF")
    end) .. solid("M1 -85H10L5.5 -76Z", "#FFE08A #F0A030", { depth = 2 })
end

local function peacock(look)
  return shadow(-10, 3, 66, 13, 0.6, 0.3) .. at(0, -42, tail(look)) ..
    line("M-6 -10V2L-12 4M-6 2L0 4M8 -10V2L2 4M8 2L14 4", "#C98A3E", 2.8) ..
    solid("M-23 -24Q-26 -48 -11 -60Q-6 -74 -8 -88Q-8 -103 5 -103Q18 -102 17 -88Q15 -72 20 -58Q31 -40 22 -20" ..
      "Q12 -4 0 -4Q-16 -5 -23 -24Z", look.body, { depth = 9, shade = look.shade }) .. head(look)
end

-- Short grass in light and dark stripes, with a border of white stones
local function mown()
  local path = pebble(0, 0, 118, 56, 0.03, 3, 14)
  return behind(path, "#2F7A3C", -3, 5, ' opacity="0.35"') .. flat(path, "#D9F286 #A9DC62", "", fromAbove) ..
    cut(path, steps(7, function(i)
      return flat(trace("M# -60h18L# 60h-22Z", -124 + i * 36, -134 + i * 40), "#8CCB52", 'opacity="0.5"')
    end)) .. steps(38, function(i)
      local angle = 2 * pi * i / 38
      return ball(118 * cos(angle), 56 * sin(angle), 8.5, 5.6, i % 2 == 0 and "#FFFFFF #F8E7CC #CFAE8A" or
        "#FFF6E6 #EFD8B6 #BF9C78")
    end)
end

local function new()
  return mown() .. at(-6, 18, peacock(blue), 1.16) .. at(-88, 42, peacock(white), 0.5) ..
    emoji("1fab6", 62, 38, 26, { turn = 60 }) .. each({ { -96, 44 }, { 92, 46 }, { 108, -28 } }, function(one, i)
      return each(3, function(k) return daisy(one[1] + k * 11 - 20, one[2] + k % 2 * 7, 0.8, wildColor(i)) end)
    end)
end

-- A stone bird that has fallen off its pillar
local function old()
  local stone, shade = "#D6CDB6 #B0A58D #81765F", "#3E342E"
  local bird = "M-40 4Q-34 -26 -4 -24Q10 -24 17 -38Q20 -52 32 -50Q42 -47 41 -37L52 -32L40 -28Q34 -2 8 6Q-20 12 -40 4Z"
  return flat(pebble(0, 2, 104, 46, 0.08, 3, 12), "#BFAE68 #A59354", 'opacity="0.85"') ..
    each(4, function(i) return weeds(-106 + i * 42, -18 + i % 2 * 6, 0.62, i + 4) end) ..
    shadow(-8, 12, 84, 18, 0.5, 0.3) .. solid("M-52 14H-8V-30H-52Z", stone, { depth = 8, shade = shade }) ..
    solid("M-59 -28H-1V-40H-59Z", stone, { depth = 4, shade = shade }) ..
    line("M-38 -26L-30 -12L-36 4", "#5E5446", 2.6) ..
    at(38, 18, solid(bird, stone, { depth = 8, shade = shade }), 1, 14) .. disc(65, -14, 2.4, shade) ..
    each(5, function(i) return weeds(-94 + i * 34, 20 + i * 7 % 16, 0.5, i + 9) end)
end

return { old = old, new = new }
