-- Boats on water of their own, since their emoji include a block of water with straight sides.
local words = require "pictures/items/words"

-- The part of an emoji above the water, on a round piece of sea with foam from bow to stern
local function afloat(drawn, bow, stern)
  return cut("M0 0H96V77H0Z", drawn) ..
    solid("M4 74Q14 69 26 74T48 74T70 74T92 74Q88 91 48 91T4 74Z", "#8FE0FF #3FA9F5 #1F6FD0",
      { depth = 4, shade = "#124A94" }) ..
    line(trace("M# 76Q# 80 # 76", bow, (bow + stern) / 2, stern), "#FFFFFF", 2.6, { opacity = 0.9 }) ..
    line("M30 84Q40 86.5 50 84M58 82.5Q64 84.5 70 82.5", "#FFFFFF", 1.8, { opacity = 0.55 })
end
local function boat(code, bow, stern) return afloat(emoji(code, 48, 48, 96), bow, stern) end

-- The emoji of the two large ships are cut off on the right: they get round decks, and one a funnel.
local white = "#FFFFFF #DAD2EA #A79CC6"
local function ferry()
  return words.block(83, 19, 5, 18, 2, white, 1) .. cut("M0 0H86V96H0Z", emoji("26f4-fe0f", 48, 48, 96)) ..
    words.block(82, 38, 7, 20, 3, white, 2) .. words.block(80, 58, 10, 19, 4, "#5CC4FF #2B8FE8 #1F66C0", 3)
end
local function cruiseShip()
  return solid("M62 30L65 13Q66 9 70 9H78Q82 9 81 13L78 30Z", "#8C7BB8 #5C4A8A #3B2B5F",
    { depth = 3, inside = area(60, 15, 24, 5, 0, "#FFCB4F") }) ..
    cut("M0 0H64V29H86V96H0Z", emoji("1f6f3-fe0f", 48, 48, 96)) .. words.block(82, 29, 5, 20, 2.5, white, 1.5) ..
    solid("M80 49H90Q92 49 91 52L86 76H80Z", white, { depth = 3 })
end

return {
  canoe = boat("1f6f6", 14, 82), sailboat = boat("26f5", 20, 78), speedboat = boat("1f6a4", 20, 84),
  motorboat = boat("1f6e5-fe0f", 12, 84), ferry = afloat(ferry(), 14, 88), cruise_ship = afloat(cruiseShip(), 14, 86),
}
