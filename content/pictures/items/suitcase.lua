-- The story's suitcase, open: both halves, with light that comes out.
local words = require "pictures/items/words"

local blue, ribs, white = "#4FA3F0 #2B6FD0 #1C4A9C", "#8FF0FF #35B9EE", "#FFFFFF #D3CAE6 #9A8FB8"

return glow(48, 40, 47, "#FFF3A6", 1) ..
  words.block(11, 9, 74, 48, 10, blue, 4) .. words.block(16, 14, 64, 42, 6, "#E8A24A #FFD98A #FFF3C4", 5) ..
  words.block(25, 14, 6, 40, 1, "#C97F3A #F0B468", 1) .. words.block(65, 14, 6, 40, 1, "#C97F3A #F0B468", 1) ..
  oval(48, 50, 62, 26, "#FFFBE0", { blur = 4 }) .. emoji("2728", 48, 31, 44) ..
  words.block(8, 52, 80, 36, 10, blue, 5) .. words.block(18, 60, 5, 22, 2.5, ribs, 1) ..
  words.block(73, 60, 5, 22, 2.5, ribs, 1) .. words.block(6, 48, 84, 8, 4, white, 2) ..
  line("M38 66V63Q38 60 41 60H55Q58 60 58 63V66", "#2E2146", 4.5) ..
  words.block(34, 65, 28, 9, 4, "#7A67A8 #4A3A70 #2E2146", 2)
