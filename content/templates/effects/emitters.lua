-- Everything on the board that moves by itself, named as the game looks for it: picture, level, "_idle".
local emitter = include "parts/emitter"

return each({ "plant", "nest", "tree", "bucket", "anchor", "teapot", "toolbox" }, function(name)
  return emitter(name .. "_1_idle", "items:" .. name .. "_1")
end)
