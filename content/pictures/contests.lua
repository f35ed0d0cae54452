-- Pictures of the tournaments: the Flower Show and the Golden Sheaf.
local awards = require "pictures/contests/awards"
local help = require "pictures/contests/help"
local harvest = require "pictures/contests/harvest"
local people = require "pictures/people/people"
local scene = require "pictures/offers/scene"
local show = require "pictures/contests/flower_show"

local function draw(name, w, h, picture, scale)
  begin()
  mark{ name, w = w, h = h, scale = scale, picture }
end

-- Chests by rank: 1, 2, 3, up to 10, the others
group{ "treasure", quality = 92 }
for rank, size in ipairs{ 0.98, 1.08, 1.06, 1.02 } do
  draw("reward" .. rank, 120, 120, at(60, rank == 1 and 114 or 108, awards.chest(rank), size))
end
draw("reward5", 120, 120, at(60, 112, awards.sack(), 1.06))

-- Adds a thin brown outline, to make golden shapes visible on gold.
local function rimmed(inside)
  return '<filter id="rim" x="-10%" y="-10%" width="120%" height="120%"><feMorphology in="SourceAlpha" operator="dilate" ' ..
    'radius="0.8"/><feGaussianBlur stdDeviation="0.5" result="wide"/><feFlood flood-color="#A85F12"/><feComposite ' ..
    'in2="wide" operator="in"/><feMerge><feMergeNode/><feMergeNode in="SourceGraphic"/></feMerge></filter>' ..
    '<g filter="url(#rim)">' .. inside .. "</g>"
end

-- The points of each tournament: in texts, on buttons, on items
group{ "icons", quality = 92 }
draw("merge_tournament_icon", 64, 64, at(32, 26, awards.rosette("teal", awards.flower(), true), 0.46))
draw("endgame_tournament_icon", 64, 64, rimmed(at(32, 61, awards.sheaf(true), 0.3)))

-- Ranks, with their numbers on rosettes: small ones for tables, large ones for results, where all other ranks are on
-- wood
group{ "contests", quality = 92 }
for place, color in ipairs{ "gold", "silver", "bronze" } do
  local look = awards.colors[color]
  draw("rank_" .. place, 58, 68, at(29, 27, awards.rosette(color, letters(place, 0, 15, 44, look.dark), true), 0.49))
  draw("place_" .. place, 180, 220, at(90, 84, awards.rosette(color, letters(place, 0, 14, 42, look.dark)), 1.6))
end
draw("place_other", 180, 180, at(90, 90, awards.disc()))

for name, contest in sorted{ merge = show, endgame = harvest } do
  group{ name .. "_tournament_info_win", quality = 92 }
  scene.mark("event_image", 300, contest.guests)
  group{ name .. "_tournament_score_win", quality = 90 }
  draw("scenery", 1152, 700, at(192, 0, contest.scenery()), 1.25)
  draw("sides", 1152, 1000, at(192, 0, contest.sides()), 0.75)
  for i, guest in ipairs(contest.jury) do draw("judge_" .. i, 300, 340, people.draw(guest[1], guest[2]), 1.6) end
  draw("steps", 300, 270, contest.steps(150, 262, 0.98), 1.6)
end

group{ "merge_tournament_help_win", quality = 92 }
for i, name in ipairs{ "merge", "give", "win" } do draw("step_" .. i, 300, 200, help[name]()) end
