dofile "boxes.lua"

function extern_GetLootbox() return boxes.tournament_gift_reward end
