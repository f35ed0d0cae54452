-- Sounds of live events (passes, tournaments, piggy bank, picnic game, mine) and of the shop.

local function crack(at, volume, height)
  return string.format("synth 0.06 noise vol %.2f %s highpass 500 lowpass %d pad %.3f", volume * 0.5, fading(0.06),
    height, at)
end
-- Falling stones: { seconds, volume, pitch }
local function stones(list)
  local parts = {}
  for i, stone in ipairs(list) do parts[i] = knock(stone[1], stone[2], stone[3], 0.07) end
  return parts
end
local wares = { knock(0, 0.5, 900), wood(G4, 0, 0.8, 0.2), knock(0.15, 0.5, 1000), wood(A4, 0.15, 0.8, 0.2),
  knock(0.3, 0.6, 1100), wood(D5, 0.3, 1, 0.25), bell(D6, 0.42, 0.35, 0.6) }

group "preload"
sound{ "tickets", level = -11, reverb = 10, crack(0, 0.5, 4000), crack(0.06, 0.4, 3200), crack(0.12, 0.6, 4400),
  harp(A5, 0.03, 0.5, 0.3), bell(D6, 0.12, 0.6, 0.3) }

group "common"
sound{ "warning", level = -11, wood(A4, 0, 0.8, 0.15), wood(G4, 0.1, 1, 0.2) }  -- merge_game:warning for all screens
sound{ "pass_step", level = -9, reverb = 15, wood(G4, 0, 0.6, 0.3), wood(D5, 0.08, 0.9, 0.5), harp(G5, 0.08, 0.5, 0.5),
  bell(D6, 0.14, 0.25, 0.5) }
sound{ "wipe", level = -12, air(0.14, 2100, 1), air(0.18, 1300, 1.1, 0.1), wood(D5, 0.22, 0.35, 0.12) }
sound{ "lock_opens", level = -9, tone(1870, 0.05, 0, 0.4), tone(2930, 0.03, 0, 0.2), knock(0, 0.5, 1800, 0.02),
  wood(G4, 0.07, 0.8, 0.15), wood(D5, 0.11, 0.8, 0.2) }
sound{ "purchase", level = -6, reverb = 30, knock(0, 0.6, 800), wood(D4, 0, 0.8, 0.2), knock(0.1, 0.4, 1100),
  run(harp, { C4, G4, C5, D5, E5 }, 0.05, 0.9, 1.2), bell(E5, 0.16, 0.5, 0.9), bell(G5, 0.32, 0.5, 1.1) }
sound{ "new_wares", level = -6, reverb = 10, wares }
sound{ "garden_found", level = -8, reverb = 45, air(0.8, 1200, 0.4), run(harp, { D4, A4, D5, G5, A5 }, 0.12, 0.9, 1.3),
  bell(G5, 0.5, 0.25, 1.2) }
-- C++ raises the pitch with each rank gained.
sound{ "place_climbed", level = -11, wood(G4, 0, 0.9, 0.25), harp(G5, 0.02, 0.4, 0.3) }
sound{ "gift_reached", level = -7, reverb = 20, knock(0, 0.4, 900), knock(0.07, 0.4, 1000),
  run(harp, { G4, D5, A5 }, 0.05, 0.8), wood(D5, 0.12, 0.8, 0.5), bell(A5, 0.18, 0.35, 0.8) }

group "merge_game"
sound{ "key", level = -11, bell(G5, 0, 0.5, 0.25), bell(D6, 0.06, 0.7, 0.35), knock(0.06, 0.2, 2200, 0.015) }
sound{ "piggy_coin", level = -9, china(D6, 0, 0.9), bell(A6, 0.05, 0.25, 0.2) }

group "boardgame_ms"  -- the picnic
sound{ "bonus", level = -8, reverb = 25, run(wood, { G4, D5, G5, A5 }, 0.07, 1, 0.7), bell(A5, 0.21, 0.35) }
-- A wooden die falls into its tray: { seconds, volume } of each contact, taken from four of the recorded throws.
for i, touches in ipairs{
  { { 0.35, 1 }, { 0.53, 0.5 }, { 0.67, 0.3 }, { 0.73, 0.35 }, { 0.81, 0.2 }, { 0.92, 0.2 } },
  { { 0.32, 0.9 }, { 0.4, 0.45 }, { 0.54, 0.6 }, { 0.63, 0.45 }, { 0.72, 0.35 }, { 0.87, 0.25 }, { 1.08, 0.2 } },
  { { 0.36, 0.85 }, { 0.53, 0.8 }, { 0.65, 0.3 }, { 0.75, 0.2 }, { 1.09, 0.3 }, { 1.15, 0.15 } },
  { { 0.36, 1 }, { 0.59, 0.65 }, { 0.66, 0.4 }, { 0.75, 0.25 }, { 0.95, 0.25 }, { 1.19, 0.3 } },
} do
  local parts = { air(0.34, 900, 0.5) }
  for k, touch in ipairs(touches) do
    local at, volume = touch[1], touch[2]
    parts[k + 1] = { knock(at, volume * 0.35, 900 + 140 * ((k * 2 + i) % 4)),
      wood(k % 2 == 0 and A4 or D5, at, volume, 0.12) }
  end
  sound{ "roll" .. i, level = -6, reverb = 8, parts }
end
-- The rabbit hops and lands at the end of the step. C++ picks one of them at random.
for i, note in ipairs{ D5, G4, A4, D5, G5, A4, G4, A5 } do
  local hop = string.format("synth 0.1 sine %d-%d fade h 0.02 0.1 0.06 vol 0.25", 300 + 12 * i, 520 + 20 * i)
  sound{ "move" .. i, level = -8, hop, wood(note, 0.26, 1, 0.2), wood(note * 2, 0.26, 0.2, 0.2),
    knock(0.26, 0.25, 900 + 90 * i, 0.03) }
end

group "merge_miner"   -- the mine, which also loads all sounds of "merge_game"
sound{ "fog_opens", level = -11, reverb = 45, air(1.1, 800, 1.2), air(0.8, 1600, 0.6, 0.25),
  run(harp, { D5, G5, A5 }, 0.14, 0.35, 0.9) }
sound{ "wood_breaks", level = -5, reverb = 12, crack(0, 1, 3600), crack(0.05, 0.7, 2600), crack(0.16, 0.5, 3000),
  knock(0, 0.6, 1100, 0.08), wood(A4, 0.02, 0.8, 0.2), wood(D5, 0.22, 0.6, 0.15), wood(G4, 0.33, 0.5, 0.15) }
sound{ "stone_moves", level = -5, reverb = 25,
  "synth 0.62 brownnoise fade h 0.08 0.62 0.12 vol 0.8 highpass 250 lowpass 2400 tremolo 17 70 vol 1.8",
  knock(0.6, 1, 700, 0.12), wood(A4, 0.6, 0.4, 0.2) }
sound{ "stones_fall", level = -5, reverb = 20, stones{ { 0, 1, 900 }, { 0.07, 0.6, 1300 }, { 0.15, 0.8, 700 },
  { 0.22, 0.4, 1500 }, { 0.31, 0.5, 1000 }, { 0.42, 0.3, 1400 } } }
