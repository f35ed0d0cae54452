-- An item as it lies on the board, in the bag or in a chain: its picture over a soft shadow. Takes what a box takes,
-- and `sprite` as its sample. What lies over it (a web, a bubble) comes as children.
return function(p)
  local sprite, over = p.sprite, { table.unpack(p, 2) }
  p.sprite, p.size = nil, p.size or 96
  for i = #p, 2, -1 do p[i] = nil end
  p[2] = { picture{ "ground", sprite = "ground", y = -38 }, picture{ "iconImage", size = 84, y = 2, sample = sprite },
    over }
  return box(p)
end
