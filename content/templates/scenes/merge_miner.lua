-- The mine. Its board scrolls below the entrance with the sign, which says how far the next prize is; the chosen
-- thing is told below, and what can be done with it right above it.
local over, place = include "parts/mine_over_board", include "parts/mine_place"
local topBar, sample = include "parts/mine_top_bar", include "parts/mine_screen_sample"

return scene{ "merge_miner",
  MergeMinerScene{ itemFactory = ".", spineAnimContainer = ".", scrollMask = "scrollView" },
  MusicInTurn{ pieces = { "mine", "deep" }, ambience = "mine_1" },
  box{ "boardSounds", TavroImageResLoader{ customGroups = { "Audio:merge_game" } } },
  place.behind(1),
  box{ "page", w = 768, h = 1536,
    scroll{ "scrollView", name = "boardContent", left = -192, right = -192, top = 0, h = 1288,
      box{ "board", w = 768, h = 1288, sample = sample(1) } },
    picture{ "selection", sprite = "mine_screen:selection", left = 332, top = 572, w = 200, h = 200, hidden = true,
      sample = true },
    over.actions(), place.gate(1),
    picture{ sprite = "mine:shade", tint = "#140F24C0", left = -230, right = -230, top = 1290, h = 480 },
    over.prizes(), over.rule(), over.item_bar() },
  topBar(), over.way_back(),
  box{ "effects", Canvas{ sorted = true, order = 150 }, EffectLayer{}, fill = 0 },
  box{ "cellPopups", Canvas{ sorted = true, order = 152 }, CellPopups{}, fill = 0,
    template(row{ "popupPrefab", Group{}, sprite = "popup", on = "pill", pad = { 22, 14, 22, 18 },
      text{ size = 26 } }) },
  include "parts/mine_elements" }
