-- Closed cells: flat parcels seen from above, inconspicuous, so that the open part of the board attracts attention.
group{ "blocker_icons", single = true }
local words = require "pictures/items/words"

-- A lock with the player level that opens the cell, on a disc like that of the level above the board. Needs no
-- translation.
local function lock(level)
  local arc = "M35 44V33A13 13 0 0 1 61 33V44"
  return faded(0.45, blur(2.5, area(23, 46, 50, 34, 9, "#7A4A22"))) .. line(arc, "#A8703A", 9) ..
    line(arc, "#F0CE98", 5.5) .. words.block(24, 40, 48, 37, 9, "#FFF1CF #F3D29C #D9A866", 4) ..
    letters(level, 48, 69, 30, "#FFF6DC", "#7A4A22")
end

mark{ "blocker_1", 96, 94, parcel .. parcelTape .. parcelLines .. parcelSeal }
for level = 2, 40 do mark{ "blocker_" .. level, 96, 94, parcel .. parcelLines .. lock(level) } end
