-- The main button of a window that has to wait for the store or the backend: a spinner replaces it meanwhile. `p` are
-- the parameters of the button. With `buys` it sells the one product of the window, and `label` shows the price.
return function(p)
  p[1], p.large = "btnOk", true
  local buys = p.buys
  p.buys = nil
  return box{ "purchase", w = 320, h = 72, buys and WinPurchaseHelper{ btnPurchase = "btnOk", priceText = p.label }, button(p),
    picture{ "spinner", ImageSpinner{}, sprite = "loading:turning", size = 64, hidden = true } }
end
