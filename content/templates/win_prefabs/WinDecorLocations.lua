-- The list of gardens, over the whole screen, with the last one at the top. Finished gardens can be visited; the
-- current one shows its progress. The background is a blurred picture of the current garden.

-- `state` is "done", "now" or "locked".
local function garden(name, index, caption, preview, state, part)
  return picture{ name, DecorLocationView{}, sprite = state == "now" and "row_best" or "row", w = 732, h = 244,
    row{ fill = 0, pad = { 9, 0, 18, 0 }, gap = 20, align = "left",
    picture{ "frameImage", sprite = "photo", w = 374, h = 226,
      picture{ "spinner", ImageSpinner{}, sprite = "loading:turning", size = 64, hidden = true },
      picture{ "mainImage", sample = "decor_location_previews:" .. preview, w = 360, h = 212 },
      picture{ "mainImageLockedCover", sprite = "photo_cover", fill = 7, hidden = true,
        sample = state == "locked" or nil, picture{ "lockedIcon", sprite = "icons:lock", size = 92 } } },
    column{ wide = true, gap = 8, align = "left",
      text{ "indexText", on = "soft", size = 24, sample = "No. " .. index },
      text{ "caption", size = 32, fit = true, wide = true, align = "left", sample = caption },
      row{ "infoPanel", gap = 8, hidden = true, sample = state ~= "now" or nil, h = 34,
        picture{ "completeIcon", sprite = "tick", hidden = true, sample = state == "done" or nil },
        text{ "infoText", on = "soft", size = 24, sample = state == "done" and "Finished" or "Comes later" } },
      column{ "progressPanel", gap = 6, align = "left", hidden = true, sample = state == "now" or nil,
        slider{ "progress", w = 290, knob = false, sample = part },
        text{ "progressText", size = 26, sample = "5 of 8" } },
      button{ "btnAction", color = "cream", small = true, w = 160, text = "@VISIT", hidden = true,
        sample = state == "done" or nil } } } }
end

return box{ "WinDecorLocations", WinDecorLocations{ rectLayout = "scrollView" }, Group{}, WindowFadeAnimation{},
  OffTheEdge{}, fill = 0,
  box{ "customBack", Group{}, AreaBackground{ blurBack = "Always" }, fill = 0, picture{ "backImage", fill = 0 } },
  -- Continues behind the device's navigation bar.
  scroll{ "scrollView", ResourceTaskRectLayout{ container = "content", visibleRect = "." },
    soft = true, w = 768, top = 112, bottom = -80, gap = 14, pad = { 0, 20, 0, 104 },
    sample = { garden("a", 5, "Sweet Square", "square", "locked"), garden("b", 4, "The Bird Lake", "lake", "locked"),
      garden("c", 3, "The Little Harbor", "harbour", "now", 0.62),
      garden("d", 2, "The Old Orchard", "orchard", "done"), garden("e", 1, "Cottage by the Sea", "cottage", "done") } },
  ribbon{ text = "@TITLE", w = 480, top = 20 },
  press{ "btnClose", sprite = "close", x = 336, top = 34 },
  template(garden("decorLocationPrefab", 1, "", "cottage", "locked")),
}
