-- The place for a window over a screen.
return function()
  return box{ "windows", WindowLayer{}, fill = 0,
    picture{ "shade", sprite = "shade", Group{}, fill = 0, clicks = true, hidden = true }, box{ "place", fill = 0 } }
end
