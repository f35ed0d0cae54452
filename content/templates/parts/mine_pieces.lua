-- The pieces of the mine's boards in the six places: 1 lamps, 2 lake, 3 hollow, 4 bones, 5 cove, 6 temple. Cells are
-- 100 units apart. Used by the templates in mine/ and by previews of the screen.
local pieces = {
  sky = 470,    -- above the first row, where the scenery is visible
  ground = 60,  -- below the last row
  side = 34,    -- on both sides
}

local lights = { "#FFC560", "#9FF8EC", "#D6FF9C", "#FFDF90", "#FFE19A", "#FFB93A" }

local function sprite(place, name) return "merge_miner_" .. place .. ":" .. name end

-- The ground under all cells, surrounded by rock. As large as the whole board with its margins.
function pieces.back(place, name)
  local function side(o)
    o.sprite, o.tile, o.w, o.top, o.bottom = sprite(place, "side"), true, 120, pieces.sky - 28, pieces.ground - 16
    return picture(o)
  end
  return box{ name or "back", fill = 0,
    picture{ sprite = sprite(place, "bed"), fill = { 24, pieces.sky - 10, 24, pieces.ground - 10 } },
    side{ left = -92 }, side{ right = -94 }, picture{ sprite = sprite(place, "ledge"), top = pieces.sky - 74 },
    picture{ sprite = sprite(place, "ledge"), bottom = -2 } }
end

-- One of two alternating kinds
function pieces.cell(place, i, name) return picture{ name or "cell", sprite = sprite(place, "cell_" .. i) } end

-- Obstacles are positioned by their upper left corner.
local corner = { 0, 1 }

-- Rock over any number of cells
function pieces.rocks(place, name)
  return box{ name or "rocks", size = 100, pivot = corner, picture{ sprite = "mine:shade", fill = { -14, -2, -2, -12 },
    tint = "#1A1038A0" }, picture{ sprite = sprite(place, "rocks"), tile = true, fill = 0 } }
end

-- A single boulder: rock_1 to rock_3, or overgrown, plant_1 and plant_2
function pieces.rock(place, kind, name)
  return box{ name or "rock", size = 100, pivot = corner, picture{ sprite = sprite(place, kind), fill = 0 } }
end

-- A boulder with a lamp, whose pulsing light extends over the neighbouring cells
function pieces.lamp(place, name)
  return box{ name or "lamp", size = 100, pivot = corner,
    skeleton{ "light", size = 500, picture{ "glow", sprite = "glow", fill = 0, tint = lights[place] .. "B0" },
      clip{ "breathe", seconds = 5, loop = true, glow = { alpha = { { 0, 0.85 }, { 1.7, 1, "inOutSine" },
        { 2.6, 0.92, "inOutSine" }, { 3.4, 1, "inOutSine" }, { 5, 0.85, "inOutSine" } } } } },
    picture{ sprite = sprite(place, "lamp"), fill = 0 } }
end

return pieces
