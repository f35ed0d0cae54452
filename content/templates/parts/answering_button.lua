-- A window's main button, if the store or a server has to answer first: meanwhile a spinner turns in its place. `p` says
-- what the button looks like; with `buys` it sells the window's one product, and `label` shows the price.
return function(p)
  p[1], p.large = "btnOk", true
  local buys = p.buys
  p.buys = nil
  return box{ "purchase", w = 320, h = 72, buys and WinPurchaseHelper{ btnPurchase = "btnOk", priceText = p.label }, button(p),
    picture{ "spinner", ImageSpinner{}, sprite = "loading:turning", size = 64, hidden = true } }
end
