-- Signing in, to transfer the garden to another device.
local clouds = require "pictures/title/clouds"

group{ "sign_in", quality = 92 }
begin()
mark{ "cloud_garden", 564, 230, clouds.shared() }

-- Accounts: a letter on a coloured disc, large for the sign-in window and small for the sign-out button
group{ "icons", quality = 92 }
local function account(letter, fill, outline)
  return disc(32, 33, 30, "#3B2412", { opacity = 0.3, blur = 1.5 }) .. disc(32, 32, 30, "#FFFFFF") .. disc(32, 32, 26,
    fill) .. letters(letter, 32, 45, 37, outline)
end
for name, look in sorted{
  google = { "G", "#FFB08C #EE5A3C", "#9A2A14", "google" }, facebook = { "F", "#8FB6F7 #3F6FD0", "#1F3F86", "fb" },
  apple = { "A", "#A9B2C2 #5B6478", "#2C3342", "apple" }, amazon = { "a", "#FFD98A #F29A1F", "#8A4F08" },
} do
  local drawn = account(look[1], look[2], look[3])
  mark{ "account_" .. name, 64, 64, drawn }
  if look[4] then mark{ "sign_out_" .. look[4] .. "_icon", 48, 48, at(0, 0, drawn, 0.75) } end
end
