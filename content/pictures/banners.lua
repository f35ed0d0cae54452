-- An event's own picture: 664 x 196 at the top of its window, in the manner of the meadow. The ribbon covers its upper
-- middle, so what counts stands left and right.
group{ "banners", quality = 92 }

local chance = dice(1462801652)

-- A crown of soft balls, each pass lighter, smaller and higher than the one before, with blossoms over it.
local function blossomTree(x, y, size)
  local crown = { { -34, 4, 26 }, { 34, 6, 25 }, { 0, 10, 30 }, { -20, -18, 27 }, { 22, -16, 26 }, { 0, -34, 24 } }
  return at(x, y, oval(0, 76, 96, 18, "#2B5A3A", { blur = 4 / size, opacity = 0.4 }) ..
    shape("M-7 10Q-6 56 -15 77H15Q6 56 7 10Z", "#A86B4A #7C4733", { from = 0, to = 77 }) ..
    each({ "#D9659C", "#F591BD", "#FFB6D3" }, function(color, pass)
      return each(crown, function(c)
        return disc(c[1] + 1.6 - pass * 1.6, c[2] + 7 - pass * 4, c[3] + 5 - pass * 5, color,
          { opacity = pass == 3 and 0.8 or 1 })
      end)
    end) ..
    each(16, function() return disc(chance(-46, 46), chance(-46, 18), 3.2, "#FFF1F7", { opacity = 0.9 }) end), size)
end

local function lantern(x, y, color)
  return line(trace("M# #v6", x, y - 14), "#7A4A9E", 2) .. glow(x, y + 2, 26, "#FFE58A", 0.6) ..
    area(x - 9, y - 9, 18, 21, 8, color) .. area(x - 6, y - 11, 12, 4, 2, "#8A4F24") ..
    area(x - 6, y + 10, 12, 4, 2, "#8A4F24")
end

-- Seven lanterns on a line that sags between two trees.
local function lanterns()
  local coral, gold = "#FF9A76 #F2653F", "#FFE07A #FFB52E"
  return line("M92 52Q330 122 574 46", "#7A4A9E", 2.2) ..
    each({ coral, gold, "#9BE15A #4BAE2E", "#6FD3F7 #2E9FDB", "#FFB6D3 #E8669C", gold, coral }, function(color, i)
      local t = i / 8
      local a, b, c = (1 - t) ^ 2, 2 * t * (1 - t), t * t
      return lantern(92 * a + 330 * b + 574 * c, 52 * a + 122 * b + 46 * c + 16, color)
    end)
end

local function petalsInTheAir()
  return each(22, function()
    return at(chance(10, 650), chance(30, 186), oval(0, 0, 9, 5.5, "#FFE3EF", { opacity = 0.9 }), 1,
      math.floor(chance(0, 180)))
  end)
end

local function festival()
  local flowers = each({ { "1f337", 108, 172, 34 }, { "1f33c", 196, 178, 30 }, { "1f337", 566, 170, 34 },
    { "1f33c", 470, 180, 28 }, { "1fabb", 34, 172, 36 }, { "1f339", 634, 174, 34 } },
    function(one) return emoji(table.unpack(one)) end)
  return area(0, 0, 664, 196, 0, "#8C6AD8 #C995E6 #FFC7D6 #FFE6C2") .. glow(560, 96, 150, "#FFF6D0", 0.9) ..
    shape("M0 130Q90 84 190 116T380 104T540 112T664 96V196H0Z", "#B794E3", { opacity = 0.75 }) ..
    shape("M0 146Q130 112 300 136T664 124V196H0Z", "#8CCF86 #5FB36A", { from = 120, to = 196 }) ..
    blossomTree(52, 76, 1.08) .. blossomTree(616, 70, 1.16) .. blossomTree(150, 98, 0.62) ..
    blossomTree(520, 98, 0.58) ..
    shape("M0 168Q160 144 330 160T664 152V196H0Z", "#A4DC6C #62B755", { from = 146, to = 196 }) ..
    lanterns() .. petalsInTheAir() .. flowers
end

for name, draw in sorted{ festival = festival } do
  mark{ name, 664, 196, '<clipPath id="c"><rect width="664" height="196" rx="24"/></clipPath>' ..
    '<g clip-path="url(#c)">' .. draw() .. "</g>" .. edge(0, 0, 664, 196, 24, "#FFFFFF", 3, { opacity = 0.5 }) }
end
