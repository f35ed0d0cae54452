-- Film Night: a path of rewards across the lawn. Each rewarded ad unlocks the next one.
local gift, host = include "parts/gift", include "parts/host"

-- Up and down six times in nine seconds
local function waves(low, high)
  local keys = {}
  for i = 0, 12 do keys[i + 1] = { i * 0.75, i % 2 == 0 and low or high, "inOutSine" } end
  return keys
end

-- The duckling's film on the screen, with slightly flickering light.
local function film()
  return skeleton{ "film", w = 332, h = 192, left = 70, top = 52, Clip{},
    picture{ "duckling", sprite = "ads_marathon_win:duckling", y = 0, pivot = { 0.5, 0.2 } },
    picture{ "light", sprite = "white", tint = "#FFFFFF26", left = 10, right = 10, top = 10, bottom = 2 },
    clip{ "idle", seconds = 9, loop = true,
      duckling = { x = { { 0, -96 }, { 4.5, 84, "inOutSine" }, { 9, -96, "inOutSine" } }, y = waves(0, 4),
        turn = waves(-4, 4) },
      light = { alpha = { { 0, 0.3 }, { 0.4, 1 }, { 0.7, 0.2 }, { 2, 0.7 }, { 2.4, 0.3 }, { 4.6, 1 }, { 5, 0.3 },
        { 7.1, 0.8 }, { 7.5, 0.2 }, { 9, 0.3 } } } } }
end

local function fireflies()
  return particles{ "fireflies", loop = true, rate = 5, area = { 620, 440 }, x = 0, y = -190, sprites = { "glow" },
    colors = { "#F3F79A", "#FFFFD0" }, life = { 2.4, 4 }, speed = { 8, 22 }, size = { 12, 26 },
    alpha = { { 0, 0 }, { 0.3, 1, "inOutSine" }, { 0.5, 0.35 }, { 0.7, 1 }, { 1, 0, "inOutSine" } } }
end

local function cinema()
  return box{ fill = 0, picture{ sprite = "ads_marathon_win:evening", fill = 0 }, film(), fireflies(),
    host("ads_marathon_win:theo", 226, 3, { right = 22, top = 22 }),
    picture{ sprite = "ads_marathon_win:stand", right = 10, top = 228 } }
end

-- A reward on one side of the path, with the stepping stones that lead to it. `prize` is a sample: { isTaken, picture,
-- amount, ... }
local function item(name, isLeft, prize)
  local side = isLeft and { left = 22, stones = -66 } or { right = 22, stones = 66 }
  return box{ name, AdsMarathonItem{}, w = 664, h = 118,
    picture{ sprite = "ads_marathon_win:stones", x = side.stones, y = 100, scale = { isLeft and -1 or 1, 1 } },
    picture{ "rewardsPanelBack", sprite = "ads_marathon_win:reward_back" .. (prize and prize[1] and 2 or 1), w = 290,
      h = 108, left = side.left, right = side.right,
      row{ "rewardsPanel", RewardsPanel{}, gap = 14, sample = prize and each((#prize - 1) // 2, function(i)
        return gift("reward", 94, prize[2 * i], prize[2 * i + 1], true)
      end) },
      picture{ "completeIcon", sprite = "step_done", right = -12, top = -12, hidden = true,
        sample = prize and prize[1] or nil } } }
end

return window{ "WinAdsMarathon", w = 732, title = "@TITLE", color = "gold", pad = { 34, 30, 34, 38 }, gap = 18,
  box{ w = 664, h = 842, cinema(),
    scroll{ "scrollRect", soft = true, name = "itemsContent", left = 0, right = 0, top = 376, bottom = 20, gap = 12,
      pad = { 0, 52, 0, 16 },
      sample = { item("a", true, { true, "icons:energy_icon", "20" }),
        item("b", false, { true, "icons:gold_icon", "30" }),
        item("c", true, { false, "items:parcel_1", "" }), item("d", false, { false, "icons:energy_icon", "30" }),
        item("e", true, { false, "icons:diamonds_icon", "3" }) } },
    time{ "timerPanel", label = "timerText", bottom = -14, sample = "2d 14h" } },
  space{ h = 0 },
  text{ "infoText", wide = true, wrap = true, size = 30, text = "@INFO" },
  row{ gap = 20,
    button{ "adsButton", ButtonWithSpinner{}, color = "blue", icon = "play", w = 300, sample = "Free",
      picture{ "spinner", ImageSpinner{}, sprite = "spinner", hidden = true } },
    box{ "purchase", WinPurchaseHelper{ priceText = "btnPurchaseCaption", spinner = "storeSpinner" },
      button{ "btnPurchase", color = "gold", w = 300, text = "@ALL", label = "allText",
        text{ "btnPurchaseCaption", size = 32, sample = "0.99" } },
      picture{ "storeSpinner", ImageSpinner{}, sprite = "loading:turning", size = 64, hidden = true } } },
  template(item("itemPrefabL", true)), template(item("itemPrefabR", false)),
  template(gift("rewardPrefab", 94, nil, nil, true)),
}
