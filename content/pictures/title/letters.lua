-- The logo. Its letters are lines with round ends, so that each outline is the same line, only wider. All are filled
-- with water to the same height.
local concat = table.concat

local letters = {}

local bold = 52  -- line width

-- Each letter: its lines, then x, y, size and turn in the word. The baseline is y = 0; `hole` fills its counter.
local bowl = "M0 -54A62 56 0 1 1 124 -54A62 56 0 1 1 0 -54Z"
local word = {
  { "M0 0V-162H44A54 54 0 0 1 44 -54H4", 0, 12, 1.14, -5, hole = "M0 -162H44A54 54 0 0 1 44 -54H0Z" },
  { bowl, 176, 6, 1.02, 3, hole = bowl },
  { "M0 0V-108M0 -50C2 -90 24 -110 50 -110C82 -110 98 -88 98 -54V0", 366, -4, 1, -2,
    hole = "M0 -60C10 -104 90 -104 98 -60V0H0Z" },
  { bowl .. "M124 0V-190", 524, -4, 1.02, 3, hole = bowl },
  { "M0 0V-108M0 -46C4 -86 28 -110 64 -106", 716, 4, 1, -2 },
  { bowl .. "M124 0V-108", 826, 12, 1.03, 5, hole = bowl },
}

-- The whole word in one colour, with lines wider by `more` on each side
local function drawn(color, more, x, y, isClosed)
  return at(x or 0, y or 0, concat{ '<g fill="none" stroke="', color,
    '" stroke-linecap="round" stroke-linejoin="round">', each(word, function(letter)
      local path, left, up, size, turn = table.unpack(letter)
      return at(left, up, trace('<path d="' .. path .. '" stroke-width="#"/>', (bold + 2 * more) / size) ..
        (isClosed and letter.hole and flat(letter.hole, color) or ""), size, turn)
    end), "</g>" })
end

-- Shows a drawing only on the letters, or only on the rim that a moved copy of them leaves free
local function on(inside, x, y)
  local id = unused()
  return concat{ '<mask id="', id, '" maskUnits="userSpaceOnUse" x="-80" y="-280" width="1140" height="400">',
    drawn("#FFFFFF", 0.5), x and blur(1.5, drawn("#000000", 0, x, y)) or "", '</mask><g mask="url(#', id, ')">', inside,
    "</g>" }
end

local function whole(fill, opacity) return area(-80, -280, 1140, 400, 0, fill, { opacity = opacity }) end

-- The wavy surface of the water in the letters
local wave = "M-80 -48Q-10 -76 60 -50T200 -48T340 -46T480 -50T620 -46T760 -50T900 -46T1060 -52"
local function below(fill) return flat(wave .. "V120H-80Z", fill, "", fromAbove) end

local function water()
  return below "#7BE7F0 #36BCE8 #1C86D6" .. line(wave, "#FFFFFF", 8) ..
    line(wave, "#D3FAF6", 4, { more = 'transform="translate(0 13)"', opacity = 0.7 })
end

-- `edge` is the width of the dark outline, `border` that of the light one around it.
function letters.draw(edge, border)
  local dark = "#11496E"
  return blur(10, drawn("#0B2F4A", edge + border, 0, 18), 0.4) .. drawn("#FFFFFF", edge + border, 0, 10, true) ..
    drawn("#FFFFFF", edge + border, 0, 0, true) .. drawn(dark, edge, 0, 10, true) .. drawn(dark, edge, 0, 0, true) ..
    on(whole "#FFFBD2 #FFF2A0 #FFD84C #FFB52E #FFB52E" .. water()) ..
    on(faded(0.3, whole "#8A3E00" .. below "#0B4A9A"), 3, -7) .. on(whole("#FFFFFF", 0.85), -2, 6)
end

return letters
