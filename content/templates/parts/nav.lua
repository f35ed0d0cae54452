-- A large button at the lower edge of a screen that leads to another one. `key` is the text below it, with its group.
return function(name, x, icon, key, ...)
  return press{ name, sprite = "nav", icon = icon, w = 104, h = 94, inset = 10, x = x, y = 4,
    text{ Pointer{}, on = "lawn", text = key, size = 23, bottom = -17 }, ... }
end
