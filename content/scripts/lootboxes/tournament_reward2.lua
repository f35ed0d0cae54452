dofile "boxes.lua"

function extern_GetLootbox() return boxes.tournament_reward2 end
