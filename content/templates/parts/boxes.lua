-- The pictures of all boxes that can lie on the board.
return { "parcel", "gift", "gift_blue", "gift_pink", "gift_green", "suitcase" }
