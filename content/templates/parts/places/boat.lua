-- The shoulders of the guests who wave from the boat, relative to the centre of the waterline: x, and y upwards. The
-- pictures are drawn to match.
return { { "bear", -120, 178 }, { "panda", 122, 174 }, { "rabbit", -270, 148 }, { "fox", 272, 146 } }
