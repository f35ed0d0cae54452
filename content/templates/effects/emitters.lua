-- The emitters of the merge board. C++ looks them up by picture, level and "_idle".
local emitter = include "parts/emitter"

local all = {
  emitter("fountain_1_idle", "items:fountain_1", "icons:gold_icon"),
  emitter("basket_1_idle", "items:basket_1"),
}
for _, item in ipairs(include "parts/growing") do all[#all + 1] = emitter(item .. "_idle", "items:" .. item) end
return all
