dofile "boxes.lua"

function extern_GetLootbox() return boxes.tournament_reward3 end
