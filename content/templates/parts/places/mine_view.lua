-- The part of a mine place's scenery that is visible above the first row of its board
return { x = -40, y = 100, w = 848, h = 470 }
