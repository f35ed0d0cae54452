-- Bruno, the bear who digs in the mine, in a helmet with its lamp on.
local people = require "pictures/people/people"
local tools = require "pictures/mine/tools"

local miner = {}

-- The helmet for a head that is 100 wide and centred at (0, 14)
function miner.helmet()
  return tools.form("M-46 -12Q-46 -54 0 -56Q46 -54 46 -12Q0 -24 -46 -12Z", "gold", 8) ..
    line("M0 -55V-21M-24 -50Q-30 -36 -28 -19M24 -50Q30 -36 28 -19", "#C97A1A", 3, { opacity = 0.45 }) ..
    tools.form("M-54 -10Q0 -30 54 -10Q58 -4 52 -2Q0 -18 -52 -2Q-58 -4 -54 -10Z", "gold", 4) ..
    spot(0, -35, 30, 28, "#FFF6C8", 0.6) .. disc(0, -35, 16, "#8B87B4 #3D3A66") ..
      disc(0, -35, 12, "#FFFFFF #FFF0A0") ..
    spot(0, -35, 20, 19, "#FFFFE8", 0.9, 0.2)
end

-- Bruno's head, 128 high around (0, 0)
function miner.head() return emoji("1f43b", 0, 14, 100) .. miner.helmet() end

-- Bruno down to the waist, 300 x 340, with an emoji in his paws
function miner.draw(holds) return people.draw("bear", holds) .. at(150, 78, miner.helmet(), 2.16) end

-- Bruno down to the waist, with the middle of his lower edge at (x, y); 340 high at size 1
function miner.at(x, y, size, holds) return at(x - 150 * size, y - 340 * size, miner.draw(holds), size) end

return miner
