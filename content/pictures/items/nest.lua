-- The nest, by level: on a twig, with a singing bird in it, and a birdhouse.
local words = require "pictures/items/words"

-- The emoji of the nest without its branch, with its foot at (0, 0)
local hollow = at(-47.5, -66, cut("M14 34Q15 66 47 66Q78 66 79 40L77 16L66 4H16L13 20Z", emoji("1faba", 48, 48, 96)))

local function leaf(x, y, scale, turn)
  return at(x, y, solid("M0 0C4 -11 17 -13 25 -7C19 2 9 6 0 0Z", "#B6E35F #5FB146 #2F7F46", { depth = 3 }), scale, turn)
end

local twig = leaf(70, 74, 0.9, 14) .. leaf(30, 78, 0.85, 152) ..
  solid("M10 70Q8 64 15 64Q48 72 81 63Q88 62 88 68Q87 73 79 74Q66 77 58 77L66 84Q68 89 62 89Q58 89 48 78Q24 78 14 74" ..
    "Q11 73 10 70Z", "#A9714F #6B4032 #472925", { depth = 4 })

-- A roof of two boards, a wall with a round door, and a bird that looks out
local function birdhouse()
  local wall = "M22 44L48 20L74 44V84Q74 89 69 89H27Q22 89 22 84Z"
  return solid(wall, "#FFE9B0 #F7C46B #D98E3A", { depth = 6 }) ..
    line("M24 72H72M24 58H30M66 58H72", "#B9722B", 1.6, { opacity = 0.45 }) ..
    disc(48, 55, 17.5, "#B5672A #FFE3A0") .. disc(48, 55, 15, "#5A2F1E #7A4428") ..
    cut("M33 30H63V55A15 15 0 0 1 33 55Z", emoji("1f426", 50, 60, 38)) ..
    solid("M40 76H56Q59 76 59 79T56 82H40Q37 82 37 79T40 76Z", "#A9714F #6B4032 #472925", { depth = 2 }) ..
    solid("M48 6Q51 6 53 8L89 40Q92 44 88 48T80 49L48 21L16 49Q12 52 8 48T7 40L43 8Q45 6 48 6Z",
      "#FF9A8A #F2453F #B81E3C", { depth = 5 })
end

return {
  twig .. at(48, 72, hollow, 0.98),
  twig .. emoji("1f426", 50, 26, 50) .. at(48, 75, words.dyed(words.gold, 0.25, 0.9, hollow), { 1.12, 0.8 }),
  birdhouse() .. emoji("1f338", 22, 80, 22) .. emoji("1f338", 76, 81, 20),
}
