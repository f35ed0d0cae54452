-- The game's short sounds, made by SoX. A sound is its name and its parts, which sound together: each begins with
-- nothing and is a chain of SoX effects; lists of parts are parts too. `level` is the loudest moment in decibels,
-- `reverb` the size of the room from 0 to 100. Longer pieces are recorded: GROUP/NAME.ogg beside this file.

local function fading(seconds) return string.format("fade l 0.002 %.4f %.4f", seconds, seconds - 0.003) end

-- A struck bar of wood or metal: the note, a short overtone and a little noise of the mallet.
local function bar(note, seconds, at, volume)
  local place = string.format("vol %s pad %s", volume or 1, at or 0)
  return {
    string.format("synth %s sine %s %s %s", seconds, note, fading(seconds), place),
    string.format("synth %s sine %s %s vol 0.25 %s", seconds * 0.4, note * 4, fading(seconds * 0.4), place),
  }
end

-- Bars one after the other.
local function run(notes, step, seconds)
  local parts = {}
  for i, note in ipairs(notes) do parts[i] = bar(note, seconds, (i - 1) * step, 0.75 + 0.25 * i / #notes) end
  return parts
end

local C4, E4, G4, A4 = 261.63, 329.63, 392, 440
local C5, D5, E5, G5, A5 = 523.25, 587.33, 659.25, 783.99, 880
local C6, D6, E6, G6, C7 = 1046.5, 1174.66, 1318.51, 1567.98, 2093

group "preload"       -- everywhere, also before the first screen
sound{ "menu_click", level = -8, "synth 0.07 sine 950-520 fade l 0.001 0.07 0.065",
  "synth 0.012 noise fade l 0 0.012 0.011 lowpass 3500 vol 0.35" }
sound{ "window_open", level = -14, "synth 0.2 sine 260-560 fade h 0.04 0.2 0.15",
  "synth 0.2 pinknoise fade h 0.08 0.2 0.11 bandpass 1400 900 vol 0.8" }
sound{ "window_close", level = -15, "synth 0.16 sine 520-240 fade h 0.02 0.16 0.13",
  "synth 0.16 pinknoise fade h 0.02 0.16 0.13 bandpass 1100 800 vol 0.8" }
sound{ "error", level = -9, reverb = 10, bar(E4, 0.18, 0, 1), bar(C4, 0.3, 0.13, 1) }
sound{ "collect_reward", level = -6, reverb = 25, run({ C5, E5, G5, C6 }, 0.075, 0.55) }
sound{ "collect_reward2", level = -6, reverb = 25, run({ G5, C6, E6 }, 0.07, 0.5) }
sound{ "coins", level = -9, reverb = 15, run({ 2637, 3136, 2637, 3520, 3136 }, 0.055, 0.22) }
sound{ "diamonds", level = -9, reverb = 35, run({ E6, G6, C7, 2637 }, 0.06, 0.6) }
sound{ "energy", level = -8, reverb = 15, "synth 0.3 triangle 180-880 fade h 0.02 0.3 0.1 vol 0.5", bar(A5, 0.4, 0.22) }

group "common"
sound{ "level_complete", level = -5, reverb = 35,
  run({ C5, E5, G5, C6, G5, C6, E6, G6 }, 0.11, 0.9) }

group "merge_game"
-- A guest says hello; the program gives each a voice of its own.
sound{ "hello", level = -11, "synth 0.1 sine 420-760 fade l 0.01 0.1 0.05",
  "synth 0.1 triangle 420-760 fade l 0.01 0.1 0.05 vol 0.3",
  "synth 0.16 sine 620-1020 fade l 0.015 0.16 0.1 pad 0.12",
  "synth 0.16 triangle 620-1020 fade l 0.015 0.16 0.1 vol 0.3 pad 0.12" }
-- A small wooden tock: an item is chosen, or put down.
sound{ "select_item", level = -10, "synth 0.08 sine 520-300 fade l 0.002 0.08 0.075",
  "synth 0.07 sine 170-100 fade l 0.002 0.07 0.065 vol 0.6" }
sound{ "lift_item", level = -12, "synth 0.09 sine 380-820 fade l 0.002 0.09 0.08" }
sound{ "spawn_item", level = -8, "synth 0.11 sine 380-1150 fade l 0.002 0.11 0.1", bar(E6, 0.25, 0.07, 0.25) }
sound{ "lock_emitter", level = -11, "synth 0.12 triangle 240-150 fade l 0.002 0.12 0.11" }
sound{ "warning", level = -11, "synth 0.09 triangle 330-290 fade l 0.004 0.09 0.08",
  "synth 0.13 triangle 260-215 fade l 0.004 0.13 0.12 pad 0.1" }
sound{ "spawn_item_in_bubble", level = -10, "synth 0.08 sine 700-1900 fade l 0.001 0.08 0.07",
  "synth 0.05 sine 1200-2600 fade l 0.001 0.05 0.045 vol 0.4 pad 0.05" }
sound{ "unlock_bubble", level = -8, "synth 0.03 noise fade l 0 0.03 0.028 highpass 1800 vol 0.6",
  "synth 0.09 sine 1500-500 fade l 0.001 0.09 0.085", bar(G6, 0.4, 0.06, 0.4) }
sound{ "remove_web", level = -11, "synth 0.24 pinknoise fade h 0.03 0.24 0.2 vol 0.5 bandpass 2600 1800",
  "synth 0.16 sine 500-1300 fade h 0.02 0.16 0.12 vol 0.6", bar(C6, 0.4, 0.12, 0.5) }
local function scraps(...)
  return { "synth 0.05 noise fade l 0 0.05 0.048 lowpass 1800", "synth 0.12 sine 190-90 fade l 0.001 0.12 0.115",
    "synth 0.04 noise fade l 0 0.04 0.038 lowpass 2600 vol 0.5 pad 0.06", ... }
end
sound{ "remove_blocker", level = -7, reverb = 20, scraps(run({ C5, G5, C6 }, 0.09, 0.5)) }
sound{ "remove_blocker1", level = -8, scraps(bar(G5, 0.35, 0.1, 0.35)) }
sound{ "open_chest", level = -7, reverb = 25, "synth 0.12 noise fade h 0.01 0.12 0.1 lowpass 2200 vol 0.4",
  run({ G5, C6, E6, G6 }, 0.06, 0.5) }
sound{ "booster", level = -7, reverb = 40, "synth 0.5 sine 600-2400 fade h 0.1 0.5 0.25 vol 0.25",
  run({ C6, E6, G6, C7 }, 0.05, 0.6) }
sound{ "sell_item", level = -9, reverb = 12, run({ 2637, 3520 }, 0.07, 0.3) }
sound{ "produce_task_item", level = -7, reverb = 25, run({ E6, G6, C7 }, 0.07, 0.5) }
sound{ "complete_task", level = -5, reverb = 30, run({ C5, G5, E5, C6, E6 }, 0.085, 0.7) }
sound{ "place_item_to_inventory", level = -10, "synth 0.12 sine 620-260 fade l 0.004 0.12 0.11",
  "synth 0.06 noise fade l 0.002 0.06 0.055 lowpass 1200 vol 0.4 pad 0.07" }
sound{ "place_item_from_inventory", level = -10, "synth 0.12 sine 260-620 fade l 0.004 0.12 0.11",
  "synth 0.06 noise fade l 0.002 0.06 0.055 lowpass 1200 vol 0.4" }
-- The higher the level, the higher the note.
for level, note in ipairs{ C5, D5, E5, G5, A5, C6, D6, E6, G6, 1760, C7, 2349.32 } do
  sound{ "merge_items" .. level, level = -6, reverb = 20, "synth 0.08 sine 300-900 fade l 0.002 0.08 0.075 vol 0.6",
    bar(note, 0.7, 0.02), string.format("synth 0.6 sine %s fade l 0.002 0.6 0.59 vol 0.55 pad 0.08", note * 1.5) }
end

group "main_screen"
sound{ "restore_fragment", level = -6, reverb = 45, "synth 0.9 sine 300-900 fade h 0.3 0.9 0.5 vol 0.2",
  run({ C5, E5, G5, C6, E6, G6 }, 0.1, 1) }

group "boardgame_ms"  -- a board with dice
sound{ "bonus", level = -6, reverb = 25, run({ G5, C6, E6, G6 }, 0.07, 0.5) }
for i = 1, 4 do
  local parts = {}
  for k = 0, 5 do
    local at = (k * (0.07 + 0.01 * i)) ^ 1.15
    parts[#parts + 1] = string.format("synth 0.035 noise fade l 0 0.035 0.034 bandpass %s 900 vol %s pad %s",
      1500 + 230 * ((k * 3 + i) % 5), 1 - k * 0.13, at)
    parts[#parts + 1] = string.format("synth 0.04 sine %s fade l 0.001 0.04 0.038 vol %s pad %s",
      330 + 60 * ((k * 2 + i) % 4), 0.8 - k * 0.1, at)
  end
  sound{ "roll" .. i, level = -8, parts }
end
for i, note in ipairs{ C5, D5, E5, G5, A5, C6, D6, E6 } do sound{ "move" .. i, level = -10, bar(note, 0.22) } end

group "ambients"      -- played under everything, without an end
sound{ "meadow", level = -20, (function()
  -- A breeze that comes and goes, so that the end meets the beginning in a calm.
  local parts = { "synth 24 pinknoise highpass 300 lowpass 900 fade h 6 24 8 vol 0.22" }
  -- Birds answer each other: each a few short whistles.
  for _, bird in ipairs{ { 1.2, 3200, 3 }, { 4.1, 2500, 2 }, { 7.6, 3600, 4 }, { 9.3, 2500, 2 }, { 13.5, 3000, 3 },
    { 16.2, 3900, 5 }, { 19.4, 2700, 2 }, { 21.1, 3300, 3 } } do
    for k = 0, bird[3] - 1 do
      parts[#parts + 1] = string.format("synth 0.09 sine %s-%s fade h 0.02 0.09 0.05 vol %s pad %s", bird[2],
        bird[2] + 500 - 260 * (k % 2), 0.10 + 0.03 * (k % 2), bird[1] + k * 0.15)
    end
  end
  return parts
end)() }
