-- Small decorative objects. Origin of each: centre of its foot.
local colors = require "pictures/greenhouse/colors"

local goods = {}

function goods.jar(fill)
  return spot(-3, 0, 24, 6, "#4A2412", 0.5, 0.3) ..
    solid("M-17 -2V-34Q-17 -41 -11 -42H11Q17 -41 17 -34V-2Q0 4 -17 -2Z", fill, { depth = 6, bright = 0.8 }) ..
    flat("M-17 -32V-34Q-17 -41 -11 -42H11Q17 -41 17 -34V-32Q0 -28 -17 -32Z", "#F4FDFF", 'opacity="0.75"') ..
    solid("M-15 -51H15V-41H-15Z", "#FFFFFF #F6E8CF #CDB085", { depth = 2.5 }) ..
    area(-10, -25, 20, 14, 3, "#FFFBF0") .. line("M-6 -20H6M-6 -16H3", "#C9A574", 1.6)
end

-- A seed packet: an emoji of its plant, and the colour of its upper edge
function goods.seeds(code, color, w)
  local form = "M-25 -34H25V34H-25Z"
  return at(0, 0, behind(form, "#4A2412", -2, 3, ' opacity="0.3"') ..
    solid(form, "#FFFDF4 #FFF1CF #EBD3A4", { depth = 3 }) .. area(-25, -34, 50, 15, 0, color) ..
    emoji(code, 0, 5, 40) .. line("M-14 28H14", "#D9B98C", 2.4), w / 50)
end

-- A seed packet on a string, with its peg
function goods.pegged(x, y, code, color, turn)
  return at(x, y, at(0, 34, goods.seeds(code, color, 42)) .. area(-3, -6, 6, 17, 2, colors.wood), 1, turn)
end

function goods.spade()
  return line("M0 -190V-50", "#7A4320", 9) .. line("M1 -190V-50", "#E0A063", 5) ..
    line("M-16 -194H16", "#7A4320", 11) .. line("M-15 -195H15", "#FFA07A", 6) ..
    solid("M-22 -62H22L24 -22Q20 0 0 8Q-20 0 -24 -22Z", "#F4FAFC #B9CCD4 #7E97A3", { depth = 6, shade = "#37454D" })
end

function goods.rake()
  return line("M0 -230V-30", "#7A4320", 8) .. line("M1 -230V-30", "#E0A063", 4.4) ..
    line("M-26 -16L0 -36L26 -16M-13 -14L0 -36L13 -14M0 -36V4M-28 -16V2M-14 -14V4M14 -14V4M28 -16V2", "#2F8A74", 5) ..
    line("M-28 -18H28", "#62B096", 6)
end

local boot = "M-17 -66H13V-26Q14 -20 28 -16Q40 -11 38 2H-17Q-20 -30 -17 -66Z"

function goods.boots()
  local function one(x, y)
    return at(x, y, solid(boot, "#FFF09A #FFD23F #E09A1A", { depth = 7, shade = "#8A4A0A" }) ..
      area(-19, -70, 35, 10, 4, "#FFFFFF #FFE9A0") .. area(-18, 0, 57, 7, 3, "#A8610F") ..
      oval(-2, -68, 26, 5, "#A8610F"))
  end
  return spot(4, 4, 66, 12, "#4A2412", 0.5, 0.3) .. one(-18, -4) .. one(16, 2)
end

-- Seedlings in a tray
function goods.tray()
  return spot(0, 2, 66, 9, "#4A2412", 0.5, 0.3) ..
    each(5, function(i) return emoji("1f331", -60 + i * 20, -24, 30) end) ..
    solid("M-56 -16H56L52 2H-52Z", colors.mint, { depth = 4 }) ..
    line("M-34 -14V0M-12 -14V0M12 -14V0M34 -14V0", "#62B096", 2)
end

-- A hose on its hook, on a side wall
function goods.hose()
  return each({ { 0, 0, 26 }, { 2, 3, 22 }, { -1, 5, 18 } }, function(one)
    local x, y, r = table.unpack(one)
    local ring = trace("M# #a# # 0 1 1 # 0a# # 0 1 1 # 0", x - r, y, r, r * 1.7, 2 * r, r, r * 1.7, -2 * r)
    return line(ring, "#2F7A4A", 8) .. line(ring, "#7CC95B", 4.4)
  end) .. line("M20 30Q30 70 12 96", "#2F7A4A", 8) .. line("M20 30Q30 70 12 96", "#7CC95B", 4.4) ..
    solid("M6 92L19 95L14 116L4 112Z", colors.brass, { depth = 2 }) .. ball(0, -40, 6, 6, colors.iron)
end

-- A blackboard on the wall with a drawing of the weather
function goods.board()
  return behind("M-36 -28H36V28H-36Z", "#2F7A66", -3, 5, ' opacity="0.5"') ..
    area(-38, -30, 76, 58, 5, colors.wood) .. area(-31, -23, 62, 44, 3, "#4A6A66 #36524F") ..
    line("M-13 4Q-22 4 -20 -4Q-18 -10 -11 -8Q-8 -17 2 -15Q10 -14 11 -7Q20 -8 20 0Q20 4 14 4Z", "#F4FBF4", 2.4) ..
    line("M-9 9L-11 14M0 9L-2 14M9 9L7 14", "#BFE8F7", 2.4)
end

return goods
