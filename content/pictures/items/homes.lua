-- A stack of bricks, and the house with a garden: white, with a blue roof and roses.
local words = require "pictures/items/words"

local function brick(x, y)
  return at(x, y, shape("M-15 -8L-9 -16H21L15 -8Z", "#FFC09A #FF9A6B", { from = -16, to = -8 }) ..
    shape("M15 -8L21 -16V1L15 10Z", "#C2401F #9C2C18", { from = -16, to = 10 }) ..
    words.block(-15, -8, 30, 18, 2, "#FF8A5C #F2602F #D04420", 3))
end

local function gardenHouse()
  local house = at(96, 0, emoji("1f3e0", 48, 48, 96), { -1, 1 })
  local roof = "M0 50L48 5L96 50L88 60L48 23L8 60Z"
  local function pale(x) return words.block(x, 70, 6, 19, 2.4, "#FFFFFF #E6E0F2 #B4A9D0", 1.6) end
  local roses = { { 14, 62, 19 }, { 22, 52, 16 }, { 14, 76, 17 }, { 30, 44, 14 }, { 82, 64, 17 }, { 84, 77, 19 },
    { 40, 36, 12 } }
  return emoji("1f333", 82, 52, 44) .. house ..
    cut(roof, words.dyed("#0F5E78 #1F9FB5 #5BD6DC #B5F5EE", 0.2, 0.6, house)) ..
    each(roses, function(rose) return disc(rose[1] - 2, rose[2] + 2, rose[3] * 0.5, "#5BB152 #2F7F46") end) ..
    each(roses, function(rose) return emoji("1f338", rose[1], rose[2], rose[3]) end) ..
    each({ 8, 17, 26, 62, 71, 80 }, pale) .. words.block(5, 76, 30, 4, 2, "#FFFFFF #D3CAE6", 1) ..
    words.block(59, 76, 30, 4, 2, "#FFFFFF #D3CAE6", 1)
end

return {
  bricks = brick(21, 78) .. brick(52, 78) .. brick(36, 59) .. brick(67, 59) .. brick(50, 40),
  garden_house = gardenHouse(),
}
