-- Guests with bodies: a head, a shirt under dungarees, something in both paws. 300 x 340, cut off at the waist.
local people = {}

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

-- A shirt under dungarees
local function body(shirt, apron, strap)
  return shape("M-50 190Q-84 200 -92 256L-98 345H98L92 256Q84 200 50 190Z", shirt, { from = 190, to = 345 }) ..
    shape("M-80 262Q-78 214 -54 202Q-70 222 -72 266Z", "#FFFFFF", { opacity = 0.35 }) ..
    shape("M-52 192H-34L-30 250H-52Z M52 192H34L30 250H52Z", strap) ..
    area(-58, 240, 116, 120, 20, apron) .. area(-52, 244, 104, 8, 4, "#FFFFFF", { opacity = 0.3 }) ..
    disc(-41, 254, 7, "#FFE58A #F0A02A") .. disc(41, 254, 7, "#FFE58A #F0A02A") ..
    oval(0, 198, 112, 40, ink, { blur = 6, opacity = 0.32 })
end

local guests = {
  rabbit = { head = "1f430", holds = "1f331", fur = "#F3EFFA #C9C2DC", shirt = "#FFF1A8 #FFDB63 #F0AE2E",
    apron = "#8EDB8A #3F9E5B", strap = "#4FB06B" },
  bear = { head = "1f43b", holds = "1f36f", fur = "#A26A4E #774633", shirt = "#FFC9A0 #FF9A76 #E2603A",
    apron = "#6FC3EC #2F86C4", strap = "#3F97D0" },
  fox = { head = "1f98a", holds = "1f4dc", fur = "#FFA24A #E8692A", shirt = "#C9EDFB #8AD0F0 #4DA6DC",
    apron = "#FFD86A #EE9A22", strap = "#F5B23C" },
  panda = { head = "1f43c", holds = "1f9fa", fur = "#5A5168 #38314A", shirt = "#FFC1D3 #FF97B4 #E0668C",
    apron = "#A97BEC #6C3FB5", strap = "#8B57D9" },
  cat = { head = "1f431", holds = "1f41f", fur = "#FFC35C #E08A2C", shirt = "#BFEFE6 #7FD9CB #36A596",
    apron = "#FF9A8A #D8524A", strap = "#E66C60" },
  koala = { head = "1f428", holds = "2615", fur = "#B9B3C9 #857E9C", shirt = "#FFF1C9 #FFE08F #E9AE45",
    apron = "#7C9BE0 #44619F", strap = "#5A7BC4" },
  frog = { head = "1f438", holds = "1f3ba", fur = "#8FD45E #4E9E3A", shirt = "#FFFDF6 #F4E6CC #CDB48C",
    apron = "#E4637C #A8304F", strap = "#C4435F" },
  tiger = { head = "1f42f", holds = "1f4d0", fur = "#FFB95A #EA8A26", shirt = "#CDE8FF #94C6F2 #5088C4",
    apron = "#4FB7AE #1F7C78", strap = "#329A93" },
  dog = { head = "1f436", holds = "1f528", fur = "#E2A877 #A9693F", shirt = "#FFD9B8 #F6A66B #CF6F35",
    apron = "#8FA7C4 #566E90", strap = "#6F89AA" },
  mouse = { head = "1f42d", holds = "1f4d6", fur = "#D5D0E0 #9C94B2", shirt = "#FFD0DC #F79AB4 #CF5F84",
    apron = "#9ED36A #55963A", strap = "#72B44B" },
  hamster = { head = "1f439", holds = "1f9fa", fur = "#FFC98E #E0924C", shirt = "#FFF0B4 #FFD45A #E39F26",
    apron = "#F58A5E #C8502A", strap = "#DE6A40" },
  lion = { head = "1f981", holds = "1f339", fur = "#FFC65A #E0922A", shirt = "#FFFDF6 #EFE3F8 #C0A6DC",
    apron = "#7FBF6A #3F8441", strap = "#5BA253" },
}

-- Draws a guest by name. `holds` replaces the usual object in the paws.
function people.draw(name, holds)
  local p = guests[name]
  return cut("M-10 -20H310V340H-10Z", at(150, 0, body(p.shirt, p.apron, p.strap) .. arm(-1, p.shirt) ..
    arm(1, p.shirt) .. emoji(holds or p.holds, 0, 262, 104) .. paw(-1, p.fur) .. paw(1, p.fur)) ..
    emoji(p.head, 150, 108, 216))
end

-- Draws a guest with the middle of the lower edge at (x, y), 340 high at size 1.
function people.at(x, y, size, name, holds)
  return at(x - 150 * size, y - 340 * size, people.draw(name, holds), size)
end

return people
