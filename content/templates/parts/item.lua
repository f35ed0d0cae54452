-- An item as it appears on the board, in the inventory or in a chain: its picture above a soft shadow. Takes the
-- parameters of box, and `sprite` as its sample. Whatever covers it (a web, a bubble) is passed as children.
return function(p)
  local sprite, over = p.sprite, { table.unpack(p, 2) }
  p.sprite, p.size = nil, p.size or 96
  for i = #p, 2, -1 do p[i] = nil end
  p[2] = { picture{ "ground", sprite = "ground", y = -38 }, picture{ "iconImage", size = 84, y = 2, sample = sprite },
    over }
  return box(p)
end
