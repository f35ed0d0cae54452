-- The tutorial: a hand that taps or drags, and a guest's text beside it. Each speaker has templates of their own:
-- tutorial_popup_bear, tutorial_talk_bear. The text blocks taps on what is behind it.
local guests = { "rabbit", "bear", "panda", "fox", "cat", "koala", "mouse" }

-- The fingertip is in the centre of the object, which is the pivot for scaling and rotation.
local function hand()
  return box{ "tutorial_hand", TutorialHandView{ canvasGroup = "." }, Group{}, size = 20,
    picture{ "focus", sprite = "tutorial:focus", hidden = true, sample = true },
    box{ "hand", size = 20, picture{ sprite = "pointer", size = 150, x = 13, y = -66 } } }
end

-- A text next to its target. The guest stands inside the bubble, to cover as little as possible.
local function popup(guest)
  return box{ "tutorial_popup_" .. guest, TutorialPopupView{ canvasGroup = "." }, Group{}, w = 716, h = 206,
    picture{ sprite = "speech", clicks = true, left = 0, right = 0, top = 50, bottom = 0 },
    picture{ sprite = "people:" .. guest, size = { 176, 200 }, left = 22, bottom = 3 },
    text{ "message", left = 208, right = 34, top = 66, bottom = 14, align = "left", wrap = true, size = 31,
      sample = "Good day. I wish for a hatchling. Two eggs will do." },
    tag{ left = 206, top = 34, size = 23, text = "@guests:" .. guest } }
end

-- A text at the lower edge of the screen, when it needn't be near its target. The guest stands behind the bubble.
local function talk(guest)
  return box{ "tutorial_talk_" .. guest, TutorialPopupView{ canvasGroup = "." }, Group{}, w = 732, h = 498,
    picture{ sprite = "people:" .. guest, size = { 345, 391 }, left = 8, top = 0 },
    picture{ sprite = "speech", clicks = true, left = 0, right = 0, bottom = 0, h = 144,
      picture{ sprite = "speech_tail", left = 300, top = -47 },
      text{ "message", left = 34, right = 34, top = 16, bottom = 18, align = "left", wrap = true, size = 34,
        sample = "Two seedlings! Drag one onto the other and see what grows." } },
    tag{ left = 30, bottom = 130, size = 23, text = "@guests:" .. guest } }
end

local all = { hand() }
for _, guest in ipairs(guests) do
  all[#all + 1] = popup(guest)
  all[#all + 1] = talk(guest)
end
return all
