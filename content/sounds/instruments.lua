-- Notes and instruments for the short sounds. An instrument returns chains of SoX effects for a note, its start in
-- seconds and its volume.
--
-- The sounds of the garden consist of wood, harp, bells and air. Their notes are C D E G A, which fit all of the music;
-- D, G and A are in tune with each of its chords.

C4, D4, E4, G4, A4 = 261.63, 293.66, 329.63, 392, 440
C5, D5, E5, G5, A5 = 523.25, 587.33, 659.25, 783.99, 880
C6, D6, E6, G6, A6 = 1046.5, 1174.66, 1318.51, 1567.98, 1760

-- A linear fade-out, as of something that was struck.
function fading(seconds) return string.format("fade l 0.002 %.4f %.4f", seconds, seconds - 0.003) end
function tone(note, seconds, at, volume)
  return string.format("synth %.4f sine %.2f %s vol %.4f pad %.4f", seconds, note, fading(seconds), volume, at)
end

-- A wooden bar struck with a soft mallet. Low notes last longer.
function wood(note, at, volume, length)
  at, volume = at or 0, volume or 1
  local seconds = (length or 1) * 1.4 * (G4 / note) ^ 0.4
  return {
    tone(note, seconds, at, volume),
    tone(note * 2, seconds * 0.7, at, volume * 0.25),  -- keeps low notes audible on small speakers
    tone(note * 4, seconds * 0.35, at, volume * 0.2 * (G4 / note) ^ 0.7),
    string.format("synth 0.02 noise fade l 0 0.02 0.019 lowpass 1200 vol %.4f pad %.4f", volume * 0.3, at),
  }
end
-- A plucked harp string.
function harp(note, at, volume, seconds)
  seconds = seconds or 0.9
  return string.format("synth %.3f pluck %.2f vol %.4f lowpass 2600 highpass 100 fade h 0.001 %.3f %.3f pad %.4f",
    seconds, note, volume or 1, seconds, seconds * 0.8, at or 0)
end
-- A small bell: a long note with two short inharmonic overtones.
function bell(note, at, volume, seconds)
  at, volume, seconds = at or 0, volume or 1, seconds or 1.8
  return { tone(note, seconds, at, volume), tone(note * 2.76, seconds * 0.35, at, volume * 0.22),
    tone(note * 5.4, seconds * 0.08, at, volume * 0.1) }
end
-- A breath of air around the pitch `height`.
function air(seconds, height, volume, at)
  return string.format("synth %.3f pinknoise fade h %.3f %.3f %.3f bandpass %.0f %.0f vol %.3f pad %.3f", seconds,
    seconds * 0.4, seconds, seconds * 0.55, height, height * 0.6, volume or 1, at or 0)
end
-- A hit without a definite note: stone, felt, a wooden wall. A higher `height` sounds harder.
function knock(at, volume, height, seconds)
  seconds = seconds or 0.05
  return { string.format("synth %.3f noise %s bandpass %.0f %.0f vol %.3f pad %.3f", seconds, fading(seconds), height,
      height * 0.7, volume * 2, at),
    string.format("synth %.3f sine %.0f-%.0f %s vol %.3f pad %.3f", seconds * 1.6, height * 0.5, height * 0.28,
      fading(seconds * 1.6), volume, at) }
end
-- Struck china: a cup, a bowl, the piggy bank.
function china(note, at, volume)
  return { tone(note, 0.3, at, volume), tone(note * 2.32, 0.16, at, volume * 0.4),
    tone(note * 4.25, 0.05, at, volume * 0.2), knock(at, volume * 0.3, 2400, 0.012) }
end
-- Plays notes one after the other, each a little louder.
function run(instrument, notes, step, volume, ...)
  local parts = {}
  for i, note in ipairs(notes) do
    parts[i] = instrument(note, (i - 1) * step, (volume or 1) * (0.75 + 0.25 * i / #notes), ...)
  end
  return parts
end
