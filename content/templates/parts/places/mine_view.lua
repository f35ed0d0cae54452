-- Which part of a place in the mine one sees above the first row of its board
return { x = -40, y = 100, w = 848, h = 470 }
