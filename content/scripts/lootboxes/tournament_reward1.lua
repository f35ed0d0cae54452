dofile "boxes.lua"

function extern_GetLootbox() return boxes.tournament_reward1 end
