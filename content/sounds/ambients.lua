-- Ambient sounds, as seamless loops.
group "ambients"

-- Noise that loops seamlessly: what follows the end is mixed over the beginning.
local function endless(seconds, noise)
  local function cut(from, fade) return string.format("synth %d %s trim %d %s", seconds + 4, noise, from, fade) end
  return { cut(0, seconds .. " fade q 4"), cut(seconds, "fade q 0 -0 4") }
end
-- Calls `make` with the values of each list.
local function each_of(list, make)
  local parts = {}
  for i, one in ipairs(list) do parts[i] = make(table.unpack(one)) end
  return parts
end
-- A drop with its echoes.
local function drop(at, height, volume)
  local parts = {}
  for echo = 0, 3 do
    parts[echo + 1] = string.format("synth 0.07 sine %d-%d fade l 0.001 0.07 0.068 lowpass %d vol %.4f pad %.3f",
      height, height * 3 // 2, 5000 - 1100 * echo, volume * 0.42 ^ echo, at + 0.23 * echo)
  end
  return parts
end

sound{ "meadow", level = -20, (function()
  -- A breeze that fades in and out, so that the loop point is silent
  local parts = { "synth 24 pinknoise vol 0.22 highpass 300 lowpass 900 fade h 6 24 8" }
  -- Birds that answer each other, each with a few short whistles: { seconds, pitch, count }
  for _, bird in ipairs{ { 1.2, 3200, 3 }, { 4.1, 2500, 2 }, { 7.6, 3600, 4 }, { 9.3, 2500, 2 }, { 13.5, 3000, 3 },
    { 16.2, 3900, 5 }, { 19.4, 2700, 2 }, { 21.1, 3300, 3 } } do
    for k = 0, bird[3] - 1 do
      parts[#parts + 1] = string.format("synth 0.09 sine %s-%s fade h 0.02 0.09 0.05 vol %s pad %s", bird[2],
        bird[2] + 500 - 260 * (k % 2), 0.10 + 0.03 * (k % 2), bird[1] + k * 0.15)
    end
  end
  return parts
end)() }

-- The mine's six places: lamps, a lake, mushrooms, sand, the sea, fires.
local function draft(volume)
  return endless(24, "pinknoise vol " .. volume .. " highpass 250 lowpass 900 tremolo 0.125 40")
end
local function creak(at, height)
  return string.format("synth 0.5 triangle %d-%d fade h 0.15 0.5 0.25 tremolo 23 80 lowpass 1400 vol 0.1 pad %.2f",
    height, height * 6 // 5, at)
end
local function cricket(at, height, chirps)
  local seconds = chirps / 3.1
  return string.format("synth %.2f sine %d fade h 0.1 %.2f 0.1 tremolo 31 95 tremolo 3.1 90 vol 0.04 pad %.2f", seconds,
    height, seconds, at)
end
local function crackle(count)
  local parts = {}
  for i = 1, count do
    local at = (i * 0.6180339) % 1 * 23.8
    parts[i] = string.format("synth 0.02 noise fade l 0 0.02 0.019 bandpass %d 900 vol %.3f pad %.3f",
      1200 + (i * 733) % 1900, 0.2 + 0.7 * (i * 0.37 % 1) ^ 3, at)
  end
  return parts
end
sound{ "mine_1", level = -15, draft(0.6), each_of({ { 1.3, 900, 0.3 }, { 5.2, 1150, 0.2 }, { 8.9, 820, 0.3 },
  { 12.1, 1300, 0.15 }, { 15.8, 960, 0.28 }, { 20.4, 1080, 0.22 } }, drop),
  each_of({ { 3.4, 310 }, { 4.1, 280 }, { 17.6, 330 } }, creak) }
sound{ "mine_2", level = -16, draft(0.2), endless(24, "pinknoise vol 0.6 bandpass 600 500 tremolo 0.375 70"),
  each_of({ { 0.8, 1200, 0.3 }, { 2.9, 900, 0.25 }, { 5.6, 1500, 0.2 }, { 6.3, 1150, 0.3 }, { 9.5, 800, 0.3 },
    { 11.8, 1350, 0.2 }, { 14.2, 1000, 0.3 }, { 16.9, 1600, 0.15 }, { 18.1, 1200, 0.28 }, { 21.7, 950, 0.25 } }, drop) }
sound{ "mine_3", level = -17, draft(0.3), each_of({ { 0.6, 2700, 9 }, { 5.1, 2400, 6 }, { 8.2, 2700, 12 },
  { 13.4, 2400, 8 }, { 16.8, 2900, 7 }, { 19.6, 2400, 10 } }, cricket),
  each_of({ { 7.1, 1000, 0.15 }, { 18.4, 850, 0.15 } }, drop) }
sound{ "mine_4", level = -18, draft(0.1), endless(24, "pinknoise vol 0.3 bandpass 480 260 tremolo 0.125 80"),
  endless(24, "pinknoise vol 0.12 bandpass 1500 500 tremolo 0.25 90") }
sound{ "mine_5", level = -17, endless(24, "pinknoise vol 0.35 highpass 200 lowpass 1500 tremolo 0.125 92"),
  endless(24, "pinknoise vol 0.12 highpass 900 lowpass 4200 tremolo 0.125 96"),
  each_of({ { 6.2, 260 }, { 14.7, 230 } }, creak) }
sound{ "mine_6", level = -11, endless(24, "pinknoise vol 0.3 highpass 200 lowpass 900 tremolo 1.5 25"), crackle(60) }
