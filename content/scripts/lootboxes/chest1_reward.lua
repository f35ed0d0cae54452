dofile "boxes.lua"

function extern_GetLootbox() return boxes.chest1_reward end
