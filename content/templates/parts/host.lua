-- A guest who welcomes the player in a window, `w` wide: breathes and sways, with a period of `seconds`. `p` is the
-- position: left, right, top, bottom, or `free` in rows and columns.
return function(sprite, w, seconds, p)
  return skeleton{ "host", w = w, h = w * 340 / 300, left = p.left, right = p.right, top = p.top, bottom = p.bottom,
    free = p.free,
    picture{ "guest", sprite = sprite, fill = 0, pivot = { 0.5, 0 } },
    clip{ "idle", seconds = seconds, loop = true, guest = {
      scaleY = { { 0, 1 }, { seconds / 2, 1.02, "inOutSine" }, { seconds, 1, "inOutSine" } },
      turn = { { 0, 0 }, { seconds / 4, 1, "inOutSine" }, { seconds * 3 / 4, -1, "inOutSine" },
        { seconds, 0, "inOutSine" } } } } }
end
