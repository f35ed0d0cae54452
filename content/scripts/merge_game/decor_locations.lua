-- The gardens in order: { name, reward for the whole garden, { price in gold, experience } for each stage }. Stages
-- unlock in groups of four, three and one. Their pictures: content/templates/parts/gardens.lua.
import("Game", "Game")

local gardens = {
  { "cottage", { diamonds = 10, mg_items = { bB1 = 1, cE3 = 1 } },
    { 65, 7 }, { 110, 11 }, { 150, 15 }, { 200, 20 }, { 240, 24 }, { 280, 28 }, { 330, 33 }, { 370, 37 } },
  { "orchard", { diamonds = 10, mg_items = { bB1 = 1, cE3 = 1, jA1 = 1 } },
    { 110, 11 }, { 140, 14 }, { 180, 18 }, { 210, 21 }, { 250, 25 }, { 280, 28 }, { 320, 32 }, { 350, 35 } },
  { "harbour", { diamonds = 15, mg_items = { bB1 = 1, cE3 = 1 } },
    { 120, 12 }, { 160, 16 }, { 190, 19 }, { 230, 23 }, { 260, 26 }, { 300, 30 }, { 330, 33 }, { 370, 37 } },
  { "lake", { diamonds = 15, mg_items = { bB1 = 2, cE3 = 1, jA1 = 1 } },
    { 130, 13 }, { 170, 17 }, { 200, 20 }, { 240, 24 }, { 270, 27 }, { 310, 31 }, { 350, 35 }, { 380, 38 } },
  { "square", { diamonds = 20, mg_items = { bB1 = 2, cE3 = 1 } },
    { 140, 14 }, { 180, 18 }, { 210, 21 }, { 250, 25 }, { 280, 28 }, { 320, 32 }, { 360, 36 }, { 390, 39 } },
  { "castle", { diamonds = 30, mg_items = { bB1 = 2, cE4 = 1, jA1 = 2 } },
    { 150, 15 }, { 190, 19 }, { 220, 22 }, { 260, 26 }, { 300, 30 }, { 330, 33 }, { 370, 37 }, { 410, 41 } },
}

function extern_FetchSettings()
  for _, garden in ipairs(gardens) do
    local location = this:CreateDecorLocation(garden[1], Reward(garden[2], "decor_location"))
    for i = 3, #garden do location:AddPartSettings(garden[i][1], garden[i][2]) end
    for _, count in ipairs{ 4, 3, 1 } do location:AddGroupSettings(count) end
  end
  this:CreateTrophyLocation("trophies", 5)
end
