-- Where the waving arms are joined to the guests in the boat, from the middle of its water line: x, and y upwards.
-- The pictures are drawn for these places.
return { { "bear", -120, 178 }, { "panda", 122, 174 }, { "rabbit", -270, 148 }, { "fox", 272, 146 } }
