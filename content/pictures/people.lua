-- Guests who talk: the head of the ribbon on a body of their own, 300 x 340, cut at the waist. A head is 220: sharp up
-- to a screen 900 pixels wide.
group{ "people", quality = 92 }

local ink = "#3B2412"

-- `side` is -1 for the left arm and paw, 1 for the right ones.
local function arm(side, shirt)
  local path = trace("M# 226Q# 262 # 290Q# 304 # 306", side * 72, side * 100, side * 84, side * 70, side * 50)
  local colors = colorsOf(shirt)
  return line(path, ink, 40, { opacity = 0.2, blur = 4, more = 'transform="translate(0 5)"' }) ..
    line(path, colors[#colors], 38) .. line(path, colors[2], 27, { more = 'transform="translate(-1 -3)"' })
end

local function paw(side, fur)
  local x = side * 40
  return disc(x, 311, 21, colorsOf(fur)[2]) .. disc(x, 307, 20.5, fur) ..
    line(trace("M# 301v8M# 301v8", x - 6, x + 6), ink, 2.6, { opacity = 0.22 })
end

-- A shirt under dungarees.
local function body(shirt, apron, strap)
  return shape("M-50 190Q-84 200 -92 256L-98 345H98L92 256Q84 200 50 190Z", shirt, { from = 190, to = 345 }) ..
    shape("M-80 262Q-78 214 -54 202Q-70 222 -72 266Z", "#FFFFFF", { opacity = 0.35 }) ..
    shape("M-52 192H-34L-30 250H-52Z M52 192H34L30 250H52Z", strap) ..
    area(-58, 240, 116, 120, 20, apron) .. area(-52, 244, 104, 8, 4, "#FFFFFF", { opacity = 0.3 }) ..
    disc(-41, 254, 7, "#FFE58A #F0A02A") .. disc(41, 254, 7, "#FFE58A #F0A02A") ..
    oval(0, 198, 112, 40, ink, { blur = 6, opacity = 0.32 })
end

local function person(p)
  mark{ p[1], 300, 340, '<clipPath id="c"><rect x="-10" y="-20" width="320" height="360"/></clipPath>' ..
    '<g clip-path="url(#c)">' .. at(150, 0, body(p.shirt, p.apron, p.strap) .. arm(-1, p.shirt) .. arm(1, p.shirt) ..
      emoji(p.holds, 0, 262, 104) .. paw(-1, p.fur) .. paw(1, p.fur)) .. emoji(p.head, 150, 108, 216) .. "</g>" }
end
person{ "rabbit", head = "1f430", holds = "1f331", fur = "#F3EFFA #C9C2DC", shirt = "#FFF1A8 #FFDB63 #F0AE2E",
  apron = "#8EDB8A #3F9E5B", strap = "#4FB06B" }
person{ "bear", head = "1f43b", holds = "1f36f", fur = "#A26A4E #774633", shirt = "#FFC9A0 #FF9A76 #E2603A",
  apron = "#6FC3EC #2F86C4", strap = "#3F97D0" }
person{ "fox", head = "1f98a", holds = "1f4dc", fur = "#FFA24A #E8692A", shirt = "#C9EDFB #8AD0F0 #4DA6DC",
  apron = "#FFD86A #EE9A22", strap = "#F5B23C" }
person{ "panda", head = "1f43c", holds = "1f9fa", fur = "#5A5168 #38314A", shirt = "#FFC1D3 #FF97B4 #E0668C",
  apron = "#A97BEC #6C3FB5", strap = "#8B57D9" }
