-- A window's main button, if the store or a server has to answer first: meanwhile a spinner turns in its place. `p` says
-- what the button looks like.
return function(p)
  p[1], p.large = "btnOk", true
  return box{ w = 320, h = 72, button(p),
    picture{ "spinner", ImageSpinner{}, sprite = "loading:turning", size = 64, hidden = true } }
end
