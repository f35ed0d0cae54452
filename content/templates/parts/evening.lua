-- A full-screen window for great moments: a blue evening sky, turning rays, a festive title. The rays are centred `y`
-- above the middle of the screen; the children follow below the title.

local function light(y)
  return skeleton{ "light", size = 1800, y = y, picture{ "rays", sprite = "rays", fill = 0, tint = "#8FD8FF" },
    picture{ "halo", sprite = "glow", size = 820, tint = "#FFF0A8" },
    clip{ "turning", seconds = 60, loop = true, rays = { turn = { { 0, 0 }, { 60, 360 } } },
      halo = { scale = { { 0, 1 }, { 30, 1.1, "inOutSine" }, { 60, 1, "inOutSine" } } } } }
end

local function confetti()
  return particles{ top = -40, area = { 760, 20 }, sprites = { "dot", "star", "leaf", "spark" },
    colors = { "#FF9EC0", "#FFE07A", "#9BE15A", "#8FD8FF", "#CBA6F7" }, rate = 7, loop = true, life = { 7, 10 },
    speed = { 110, 190 }, angle = { 255, 285 }, size = { 12, 24 }, spin = { -140, 140 },
    alpha = { { 0, 0 }, { 0.05, 1 }, { 0.85, 1 }, { 1, 0 } } }
end

return function(name, look)
  return box{ name, component(name){}, Group{}, WindowFadeAnimation{}, on = "night", fill = 0,
    box{ "customBack", Group{}, fill = 0, picture{ sprite = "night", fill = 0, clicks = true }, light(look.y or 0),
      confetti() },
    column{ "column", w = 720, gap = look.gap or 26,
      title{ "titleText", text = "@" .. name .. ":TITLE", size = 96, w = 720 }, look.inside } }
end
