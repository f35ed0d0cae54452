-- A spark, `size` wide and centred at x, y: what digging in the mine costs. Pink, since the stars that make levels are
-- yellow, as are gold and keys.
return function(x, y, size) return recolored(emoji("2728", x, y, size), -55, 1.6) end
