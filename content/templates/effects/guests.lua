-- The guests beside the orders: heads that breathe and sway. The clip "happy" plays when their order is completed.
local guest = include "parts/guest"

return each({ "rabbit", "bear", "panda", "fox", "cat", "koala", "frog", "tiger", "dog", "mouse", "hamster", "lion" },
  function(name, i)
  local lean = i % 2 == 0 and 1.5 or -1.5
  return guest("guest_" .. name, name, lean, clip{ "idle", seconds = 3.2, loop = true, head = {
    scale = { { 0, 1 }, { 1.6, 1.035, "inOutSine" }, { 3.2, 1, "inOutSine" } },
    turn = { { 0, 0 }, { 0.8, lean, "inOutSine" }, { 2.4, -lean, "inOutSine" }, { 3.2, 0, "inOutSine" } } } })
end)
