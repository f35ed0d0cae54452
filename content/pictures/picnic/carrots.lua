-- The rewards of the fields with points: one carrot, two, a bunch, a full basket. 84 x 74 each.
local basket = require "pictures/orchard/basket"

local function carrot(x, y, size, turn) return emoji("1f955", x, y, size, { turn = turn }) end

return {
  function() return carrot(43, 37, 66) end,
  function() return carrot(56, 32, 56, -24) .. carrot(32, 40, 56, 6) end,
  function() return carrot(62, 37, 48, -12) .. carrot(22, 37, 48, -76) .. carrot(42, 40, 54, -44) end,
  function()
    return carrot(23, 30, 40, -66) .. carrot(61, 30, 40, -22) .. carrot(42, 24, 44, -45) .. basket(43, 66, 0.98, "1f955")
  end,
}
