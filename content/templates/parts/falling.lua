-- Leaves or petals that fall from the upper edge of a picture `w` wide.
local petals = { "#FFC9DA", "#FFE3EC", "#FFF6FA" }

return function(w, colors)
  return particles{ "falling", top = 0, area = { w, 20 }, sprites = { "leaf" }, colors = colors or petals, loop = true,
    rate = w / 400, seconds = 4, life = { 5, 7 }, speed = { 24, 60 }, angle = { 215, 300 }, gravity = -9,
    size = { 13, 21 }, spin = { -80, 80 }, alpha = { { 0, 0 }, { 0.1, 1 }, { 0.8, 1 }, { 1, 0 } } }
end
