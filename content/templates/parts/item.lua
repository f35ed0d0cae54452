-- An item as it lies on the board, in the bag or in a chain: its picture over a soft shadow. Takes what a box takes, and
-- `sprite` as its sample. What lies over it (a web, a bubble) comes as children.
return function(p)
    local inside = { picture{ "ground", sprite = "ground", y = -38 }, picture{ "iconImage", size = 84, y = 2, sample = p.sprite } }
    p.sprite = nil
    table.move(p, 2, #p, 3, inside)
    for i = #p, 2, -1 do p[i] = nil end
    p.size = p.size or 96
    p[2] = inside
    return box(p)
end
