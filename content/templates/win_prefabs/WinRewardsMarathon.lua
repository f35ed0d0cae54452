-- Finn's parcels: three of them side by side, of which only the first can be taken. Free and paid ones alternate.
local gift, host = include "parts/gift", include "parts/host"

local function lane()
  return box{ w = 664, h = 344, picture{ sprite = "rewards_marathon_win:street", fill = 0 },
    picture{ sprite = "rewards_marathon_win:parcels", x = 112, y = -48, scale = 0.9 },
    host("rewards_marathon_win:finn", 270, 3.2, { left = 44, bottom = 24 }),
    picture{ sprite = "rewards_marathon_win:fence", left = -18, bottom = -24, scale = 0.965 },
    time{ "timerPanel", label = "timerText", bottom = -14, sample = "5:07:12" } }
end

-- Springs open and falls.
local function lock(isLocked)
  return skeleton{ "lockIcon", w = 84, h = 96, right = -14, top = -22, hidden = true, sample = isLocked or nil,
    picture{ "bow", sprite = "rewards_marathon_win:lock_bow", y = 20, pivot = { 0.86, 0.1 } },
    picture{ "body", sprite = "rewards_marathon_win:lock_body", y = -14 },
    clip{ "open", seconds = 0.6,
      bow = { y = { { 0, 0 }, { 0.12, 9, "outBack" }, { 0.25, 9 }, { 0.6, -150, "inQuad" } },
        turn = { { 0.08, 0 }, { 0.22, -32, "outBack" } }, alpha = { { 0.4, 1 }, { 0.6, 0 } } },
      body = { turn = { { 0, 0 }, { 0.06, -7 }, { 0.12, 7 }, { 0.2, 0 }, { 0.6, 40, "inQuad" } },
        y = { { 0.25, 0 }, { 0.6, -150, "inQuad" } }, alpha = { { 0.4, 1 }, { 0.6, 0 } } } } }
end

-- A tick in a ring of light
local function taken()
  return skeleton{ "completeIcon", size = 130, y = 20, hidden = true,
    picture{ "light", sprite = "glow", size = 240, tint = "#FFF3A6" }, picture{ "ring", sprite = "ring", size = 150 },
    picture{ "tick", sprite = "rewards_marathon_win:done" },
    clip{ "start", seconds = 0.7, tick = { scale = { { 0, 0 }, { 0.3, 1.15, "outBack" }, { 0.45, 1, "inOutSine" } } },
      ring = { scale = { { 0, 0.4 }, { 0.5, 1.5, "outCubic" } }, alpha = { { 0, 1 }, { 0.5, 0 } } },
      light = { scale = { { 0, 0.3 }, { 0.3, 1, "outQuad" } },
        alpha = { { 0, 0 }, { 0.1, 1 }, { 0.7, 0, "inQuad" } } } } }
end

-- `parcel` is a sample: { "free" or "paid", caption, isLocked, picture, amount, picture, amount }
local function item(name, parcel)
  local kind, caption, isLocked = table.unpack(parcel or { "free" })
  local gifts = parcel and each(#parcel > 5 and 2 or 1, function(i)
    return gift("reward", #parcel > 5 and 82 or 112, parcel[2 * i + 2], parcel[2 * i + 3])
  end)
  return picture{ name, RewardsMarathonItem{ backImage = ".", purchase = "." }, Group{}, w = 200, h = 312,
    WinPurchaseHelper{ btnPurchase = "btnClaim", priceText = "btnClaimCaption" },
    sprite = "rewards_marathon_win:marathon_" .. kind,
    ShaderEffectsUI{ effectsList = { { name = "HSXA", jsonSettings = '{"hue":-70}' } } },
    row{ "rewardsPanel", RewardsPanel{}, gap = -4, x = -4, y = 14, sample = gifts },
    button{ "btnClaim", label = "btnClaimCaption", w = 172, bottom = 18, size = 29, sample = caption,
      color = isLocked and "off" or "green" },
    picture{ "spinner", ImageSpinner{}, sprite = "spinner", bottom = 32, hidden = true }, lock(isLocked), taken() }
end

return window{ "WinRewardsMarathon", w = 732, title = "@TITLE", color = "gold", pad = { 34, 30, 34, 38 }, gap = 20,
  lane(), space{ h = 0 }, text{ "infoText", wide = true, wrap = true, size = 30, text = "@INFO" },
  row{ "itemsContent", gap = 26, h = 312,
    sample = { item("a", { "free", "Take it", false, "icons:energy_icon", "20" }),
      item("b", { "paid", "0.99", true, "icons:diamonds_icon", "30", "items:parcel_1", "×2" }),
      item("c", { "free", "Take it", true, "items:gift_1" }) } },
  template(item "itemPrefab"), template(gift("rewardPrefab", 82)),
}
