-- The pictures of all boxes on the merge board.
return { "parcel", "gift", "gift_blue", "gift_pink", "gift_green", "suitcase" }
