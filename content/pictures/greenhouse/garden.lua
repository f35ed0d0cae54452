-- Parts of the first garden that the greenhouse reuses.
local cottage = require "pictures/cottage/cottage"
local tree = require "pictures/cottage/tree"
local market = require "pictures/garden/market"
local colors = require "pictures/garden/colors"

return {
  cottage = cottage.new,
  tree = tree.new,
  parasol = function() return market.parasol(colors.coral, "#7A2A1C") end,
}
