-- The head of a guest, with a clip in which it hops for joy and leans by 6 * `lean` degrees. `idle` is its idle clip.
return function(name, guest, lean, idle)
  return skeleton{ name, size = 102,
    picture{ "head", sprite = "guests:" .. guest, size = 102, pivot = { 0.5, 0 } },
    idle,
    clip{ "happy", seconds = 0.9, head = {
      y = { { 0.12, 0 }, { 0.3, 16, "outQuad" }, { 0.46, 0, "inQuad" }, { 0.6, 7, "outQuad" }, { 0.72, 0, "inQuad" } },
      scaleY = { { 0, 1 }, { 0.12, 0.88, "outQuad" }, { 0.28, 1.08, "outQuad" }, { 0.48, 0.92, "inQuad" },
        { 0.6, 1.03 }, { 0.74, 0.97 }, { 0.9, 1, "inOutSine" } },
      turn = { { 0.1, 0 }, { 0.3, 6 * lean, "outSine" }, { 0.5, 0, "inOutSine" } } } } }
end
