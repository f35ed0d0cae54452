-- Those who order: a head that breathes and leans a little is enough to make it alive. "happy" is for a filled order.
return each({ "rabbit", "bear", "panda", "fox", "cat", "koala", "frog", "tiger", "dog", "mouse", "hamster", "lion" },
  function(name, i)
  local lean = i % 2 == 0 and 1.5 or -1.5
  return skeleton{ "guest_" .. name, size = 102,
    picture{ "head", sprite = "guests:" .. name, size = 102, pivot = { 0.5, 0 } },
    clip{ "idle", seconds = 3.2, loop = true, head = {
      scale = { { 0, 1 }, { 1.6, 1.035, "inOutSine" }, { 3.2, 1, "inOutSine" } },
      turn = { { 0, 0 }, { 0.8, lean, "inOutSine" }, { 2.4, -lean, "inOutSine" }, { 3.2, 0, "inOutSine" } } } },
    clip{ "happy", seconds = 0.9, head = {
      y = { { 0.12, 0 }, { 0.3, 16, "outQuad" }, { 0.46, 0, "inQuad" }, { 0.6, 7, "outQuad" }, { 0.72, 0, "inQuad" } },
      scaleY = { { 0, 1 }, { 0.12, 0.88, "outQuad" }, { 0.28, 1.08, "outQuad" }, { 0.48, 0.92, "inQuad" },
        { 0.6, 1.03 }, { 0.74, 0.97 }, { 0.9, 1, "inOutSine" } },
      turn = { { 0.1, 0 }, { 0.3, 6 * lean, "outSine" }, { 0.5, 0, "inOutSine" } } } } }
end)
