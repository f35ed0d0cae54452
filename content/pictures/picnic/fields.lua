-- The fields of the board: thick painted wood, 106 wide, with 10 of its side visible below.
local fields = {}

-- Top, side and outline
local paints = {
  prize = { "#FFFDF6 #FFF0D2 #F8E0B4", "#C98F4E", "#FFFFFF" },
  points = { "#A6F3E4 #58D5C2 #2DB5A4", "#117267", "#E4FFF9" },
  free = { "#C3F48A #82D64C #55B434", "#2F7A1B", "#F2FFD8" },
  boost = { "#DDBFFB #B488EE #9160DC", "#5A2FA0", "#F6EBFF" },
  start = { "#FFC0A0 #FF8E68 #F2653F", "#A9341A", "#FFEBDD" },
}

local top = "M24 0H82A24 24 0 0 1 106 24V80A24 24 0 0 1 82 104H24A24 24 0 0 1 0 80V24A24 24 0 0 1 24 0Z"

function fields.draw(kind)
  local face, side, rim = table.unpack(paints[kind])
  return blur(4, area(-1, 12, 108, 104, 24, "#3B2412"), 0.45) .. area(0, 8, 106, 106, 24, side) ..
    area(0, 0, 106, 104, 24, face) .. edge(3.5, 3.5, 99, 97, 21, rim, 3, { opacity = 0.65 }) ..
    cut(top, spot(80, 18, 50, 30, "#FFFFFF", 0.5))
end

fields.kinds = paints
return fields
