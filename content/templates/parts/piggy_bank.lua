-- The piggy bank, 380 x 330: "empty" looks around for more, "full" sways, with diamonds gleaming in the slot. Its parts
-- are described in content/pictures/offers.lua.
local function part(name, x, y, pivot)
  return picture{ name, sprite = "piggy_bank_win:" .. name, x = x, y = y, pivot = pivot }
end

local function gleam(name, x, y, size)
  return picture{ name, sprite = "icons:sparkle", x = x, y = y, size = size }
end

-- A short flash at the time `at` of a clip.
local function flash(at, seconds)
  return { scale = { { 0, 0 }, { at, 0 }, { at + 0.25, 1, "outBack" }, { at + 0.6, 0, "inQuad" }, { seconds, 0 } } }
end

-- An ear that twitches at the time `at`. `side` is -1 for the left ear.
local function twitch(at, side)
  return { turn = { { at, 0 }, { at + 0.08, 14 * side, "outQuad" }, { at + 0.18, -6 * side, "inOutSine" },
    { at + 0.3, 0, "inOutSine" } } }
end

local blink = "piggy_bank_win:face_blinks"

return function(name)
  return skeleton{ name, w = 380, h = 330,
    box{ "whole", fill = 0, pivot = { 0.5, 0.06 },
      part("tail", -150, -50, { 0.8, 0.4 }), part("ear_left", -100, 104, { 0.59, 0.23 }),
      part("ear_right", 100, 104, { 0.41, 0.23 }), part("body", 0, -26), part("diamonds", 0, 130, { 0.5, 0 }),
      part("face", 0, -35) },
    gleam("gleam1", -62, 128, 54), gleam("gleam2", 74, 150, 42), gleam("gleam3", 128, 30, 46),
    clip{ "empty", seconds = 4, loop = true,
      diamonds = { on = { { 0, false } } }, gleam1 = { on = { { 0, false } } }, gleam2 = { on = { { 0, false } } },
      gleam3 = { on = { { 0, false } } },
      face = { x = { { 0.4, 0 }, { 0.9, -13, "inOutSine" }, { 1.7, -13 }, { 2.3, 13, "inOutSine" }, { 3.1, 13 },
          { 3.6, 0, "inOutSine" } },
        sprite = { { 0, "piggy_bank_win:face" }, { 1.25, blink }, { 1.38, "piggy_bank_win:face" }, { 2.9, blink },
          { 3.03, "piggy_bank_win:face" } } },
      ear_left = twitch(1, -1), ear_right = twitch(2.5, 1),
      tail = { turn = { { 0, 0 }, { 1, 8, "inOutSine" }, { 2, -6, "inOutSine" }, { 3, 8, "inOutSine" },
        { 4, 0, "inOutSine" } } } },
    clip{ "full", seconds = 2, loop = true,
      whole = { turn = { { 0, 0 }, { 0.5, 2.4, "outSine" }, { 1.5, -2.4, "inOutSine" }, { 2, 0, "inSine" } } },
      diamonds = { scale = { { 0, 1 }, { 0.5, 1.07, "inOutSine" }, { 1, 1, "inOutSine" }, { 1.5, 1.07, "inOutSine" },
        { 2, 1, "inOutSine" } } },
      ear_left = { turn = { { 0, 0 }, { 0.5, 5, "inOutSine" }, { 1.5, -5, "inOutSine" }, { 2, 0, "inOutSine" } } },
      ear_right = { turn = { { 0, 0 }, { 0.5, 5, "inOutSine" }, { 1.5, -5, "inOutSine" }, { 2, 0, "inOutSine" } } },
      face = { sprite = { { 0, "piggy_bank_win:face" }, { 0.9, blink }, { 1.15, "piggy_bank_win:face" } } },
      gleam1 = flash(0.1, 2), gleam2 = flash(0.7, 2), gleam3 = flash(1.2, 2) } }
end
