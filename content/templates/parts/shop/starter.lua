-- The starter pack, a cheap offer that can be bought once: a crate with diamonds and energy.
local light = include "parts/light"

local function content(icon, name, sample)
  return picture{ sprite = "prize", w = 112, h = 120, picture{ sprite = icon, size = 80, top = 8 },
    text{ name, on = "lawn", size = 30, bottom = 5, w = 104, fit = true, sample = sample } }
end

return function(name)
  return box{ name, BaseContentGroup{ productGroupType = "StarterPack" }, wide = true, h = 304,
    picture{ "items", BestDealContentPack{}, sprite = "offer", fill = 0,
      light(300, "#FFFFFF", "#FFFFFF", { left = 0, top = -4 }),
      picture{ sprite = "treasure:starter_pack", left = 24, top = 32 },
      column{ left = 308, right = 22, top = 16, bottom = 18, gap = 12, align = "center",
        text{ size = 38, text = "@WinShop:STARTER" },
        row{ gap = 12, content("icons:diamonds_icon", "diamondsCount", "300"),
          content("icons:energy_icon", "energyCount", "200") },
        button{ "button", label = "textPrice", w = 250, sample = "2.99" } } } }
end
