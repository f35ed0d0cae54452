-- The gardens in order: { name, reward for the whole garden, { price of each stage in gold } }. Stages unlock in groups
-- of four, three and one, and bring a tenth of their price as experience. Their pictures:
-- content/templates/parts/gardens.lua.
--
-- The gardens should be complete shortly before the story, which pays the gold: see docs/content.md.
import("Game", "Game")

local gardens = {
  { "cottage", { diamonds = 10, mg_items = { bB1 = 1, cE3 = 1 } },
    { 65, 110, 150, 200, 240, 280, 330, 370 } },
  { "orchard", { diamonds = 10, mg_items = { bB1 = 1, cE3 = 1, jA1 = 1 } },
    { 110, 140, 180, 210, 250, 280, 320, 350 } },
  { "harbour", { diamonds = 50, mg_items = { bB1 = 2, cE4 = 1 } },
    { 460, 540, 610, 650, 680, 700, 720, 740 } },
  { "lake", { diamonds = 60, mg_items = { bB1 = 3, cE4 = 1, jA1 = 1 } },
    { 660, 680, 700, 710, 720, 740, 760, 780 } },
  { "square", { diamonds = 70, mg_items = { bB1 = 3, cE4 = 1, jA1 = 1 } },
    { 750, 850, 1550, 1850, 2050, 2150, 2250, 2350 } },
  { "castle", { diamonds = 100, mg_items = { bB1 = 3, cE4 = 1, jA1 = 2 } },
    { 1800, 2000, 2150, 2250, 2350, 2450, 2500, 2550 } },
}

function extern_FetchSettings()
  for _, garden in ipairs(gardens) do
    local location = this:CreateDecorLocation(garden[1], Reward(garden[2], "decor_location"))
    for _, price in ipairs(garden[3]) do location:AddPartSettings(price, (price + 5) // 10) end
    for _, count in ipairs{ 4, 3, 1 } do location:AddGroupSettings(count) end
  end
  this:CreateTrophyLocation("trophies", 5)
end
