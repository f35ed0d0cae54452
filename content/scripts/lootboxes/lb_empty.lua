-- Loot boxes by the names that rewards use. A name may come from a link, so it is only used as a key of this table.
dofile "boxes.lua"

function extern_GetLootbox(name) return boxes[name] end
