-- Choice of the account with which the garden is saved. Only the sign-in services available on the device are visible.
local function account(name, icon, key)
  return button{ name, color = "cream", w = 544, text = key, size = 29,
    picture{ sprite = "icons:account_" .. icon, size = 48, free = true, left = 16, y = 2 } }
end

return window{ "WinSignIn", w = 640, title = "@TITLE", gap = 16, pad = { 38, 66, 38, 42 }, outside = true,
  picture{ sprite = "sign_in:cloud_garden" }, text{ wide = true, wrap = true, size = 30, text = "@HINT" },
  space{ h = 0 },
  account("btnFacebook", "facebook", "@FACEBOOK"), account("btnApple", "apple", "@APPLE"),
  account("btnGoogle", "google", "@GOOGLE"), account("btnAmazon", "amazon", "@AMAZON") }
