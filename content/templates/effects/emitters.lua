-- Everything on the board that moves by itself, named as the game looks for it: picture, level, "_idle".
local emitter = include "parts/emitter"

local all = {
  emitter("fountain_1_idle", "items:fountain_1", "icons:gold_icon"),
  emitter("basket_1_idle", "items:basket_1"),
}
for _, name in ipairs{ "plant", "nest", "tree", "bucket", "anchor", "teapot", "toolbox" } do
  for level = 1, 2 do
    local item = name .. "_" .. level
    all[#all + 1] = emitter(item .. "_idle", "items:" .. item)
  end
end
return all
