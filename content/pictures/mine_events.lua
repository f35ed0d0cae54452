-- The windows of the mine's event: views of its first place, with the bear who digs there.
local boxes = require "pictures/finds/box"
local canvas = require "pictures/garden/canvas"
local colors = require("pictures/mine/skins")[1]
local gems = require "pictures/mine/gems"
local help = require "pictures/finds/help"
local miner = require "pictures/finds/miner"
local place = require "pictures/mine/places/lamps"
local rock = require "pictures/mine/rock"
local things = require "pictures/mine/things/lamps"
local tools = require "pictures/mine/tools"

-- A picture w x h of the place, with (x, y) in its upper left corner, and the drawing in front of it.
local function view(name, w, h, x, y, size, before, radius)
  begin()
  mark{ name, w = w, h = h, cut(tools.box(0, 0, w, h, radius or 0.1), at(-x * size, -y * size, place(), size) ..
    before()) .. (radius and edge(0, 0, w, h, radius, "#FFFFFF", 3, { opacity = 0.5 }) or "") }
end

local function told(window, x, y, size, before)
  group{ window, quality = 90 }
  view("event_image", 664, 300, x, y, size, before, 24)
end

-- The bear arrives with a cart full of crystals.
told("merge_miner_intro_win", 236, 330, 0.92, function()
  return rock.heap({ { -6, 60, 62, 58 }, { 12, 190, 56, 60 }, { 10, 286, 66, 48 } }, colors, 3) ..
    gems.cluster(66, 292, 1.3, "teal") .. spot(470, 160, 190, 150, "#FFE9A8", 0.7) ..
    miner.at(448, 300, 0.68, "26cf-fe0f") .. at(548, 232, things.cart(), 0.94)
end)

-- The entrance is closed for the night, and the player keeps the chest.
told("merge_miner_finished_win", 28, 330, 0.92, function()
  return area(0, 0, 664, 300, 0, "#2A1B5E", { opacity = 0.36 }) .. at(372, 146, things.planks(), { 1.5, 1.7 }) ..
    spot(150, 180, 190, 150, "#FFE2A0", 0.6) .. miner.at(148, 302, 0.68, "1f3ee") .. at(540, 232, boxes.open(), 1.4)
end)

-- Nothing is left to do: a cup of something warm by the lamps.
told("merge_miner_no_goals_win", 60, 640, 0.8, function()
  return area(0, 0, 664, 300, 0, "#FFD58A", { opacity = 0.14 }) .. spot(332, 190, 260, 160, "#FFE9A8", 0.7) ..
    tools.lamp(176, 236, 1.5) .. tools.lamp(492, 236, 1.5) .. miner.at(332, 302, 0.68, "2615")
end)

-- The background above the list of rewards, and beside it on wide screens: the scenery of the place, down to its last
-- boulders.
local function behind(name, y, h, scale)
  local last = rock.heap({ { -108, 1668, 156 }, { 878, 1676, 152 } }, rock.dimmed(colors, 0.04, 0.66), 5)
  begin()
  mark{ name, w = canvas.w, h = h, scale = scale,
    cut(tools.box(0, 0, canvas.w, h, 0.1), at(-canvas.left, -y, place() .. last)) }
end
group{ "merge_miner_win", quality = 90 }
behind("scenery", 196, 700, 1.25)
behind("sides", 895, 1000, 0.75)
begin()
mark{ "miner", 300, 340, miner.at(150, 340, 0.88, "26cf-fe0f") }

group{ "merge_miner_help_win", quality = 92 }
for i, name in ipairs{ "merge", "fog", "dig" } do
  begin()
  mark{ "step_" .. i, 300, 200, help[name]() }
end

group{ "merge_miner_purchase_win", quality = 92 }
begin()
mark{ "golden_helmet", 560, 320, help.helmet(miner, gems) }
