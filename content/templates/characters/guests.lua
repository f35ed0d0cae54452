-- The guests above their orders, named after their pictures. Each has a small movement of its own. They all move during
-- the second in which emitters twinkle, since the game saves power while nothing moves.

-- Returns the keys of a movement that begins after `delay`.
local function after(delay, keys)
  return each(#keys, function(i) return { keys[i][1] + delay, keys[i][2], i > 1 and "inOutSine" or nil } end)
end

local movements = {
  function(delay) return { turn = after(delay, { { 0, 0 }, { 0.25, 7 }, { 0.6, -5 }, { 0.9, 0 } }) } end,
  function(delay) return { turn = after(delay, { { 0, 0 }, { 0.3, -9 }, { 0.65, -9 }, { 0.9, 0 } }) } end,
  function(delay)
    return { scaleY = after(delay, { { 0, 1 }, { 0.2, 0.92 }, { 0.45, 1.05 }, { 0.7, 0.98 }, { 0.9, 1 } }),
      scaleX = after(delay, { { 0, 1 }, { 0.2, 1.05 }, { 0.45, 0.97 }, { 0.9, 1 } }) }
  end,
}

local names = { "rabbit", "bear", "panda", "fox", "cat", "koala", "frog", "tiger", "dog", "mouse", "hamster", "lion" }
return each(#names, function(i)
  return skeleton{ names[i], size = 102, picture{ "head", sprite = "guests:" .. names[i], size = 102, pivot = { 0.5, 0 } },
    clip{ "idle", seconds = 6, loop = true, head = movements[i % #movements + 1](i % 4 * 0.12) } }
end)
