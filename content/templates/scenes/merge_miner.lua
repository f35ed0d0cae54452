-- The mine. Its board scrolls below the entrance with the sign that shows the progress to the next reward. The selected
-- item is described below the board, its actions are above it. The parts of the board are in parts/mine_elements.
local over, place, elements = include "parts/mine_over_board", include "parts/mine_place", include "parts/mine_elements"
local topBar, sample = include "parts/mine_top_bar", include "parts/mine_screen_sample"

-- The layers from bottom to top. C++ fills them: the ground, a cell wherever an item can lie, and the fog.
local function board()
  return box{ "board", w = 768, h = 1288, sample = sample(1),
    box{ "ground", fill = 0 },
    box{ "twinLight", Group{}, size = 96, hidden = true, picture{ sprite = "glow", size = 210, tint = "#FFF3A6" },
      picture{ sprite = "cell_gold" } },
    box{ "cellsContainer", fill = 0 }, box{ "fogShadows", fill = 0 }, box{ "fogClouds", fill = 0 },
    box{ "fogCards", fill = 0 },
    picture{ "selection", sprite = "mine_screen:selection", w = 200, h = 200, hidden = true, x = 48, y = -28, sample = true },
    over.actions(),
    box{ "itemsContainer", fill = 0 }, box{ "effects", EffectLayer{}, fill = 0 } }
end

return scene{ "merge_miner",
  MergeMinerScene{ view = "." },
  MineView{ animator = ".", hintController = ".", figures = ".", itemFactory = ".",
    placePictures = place.pictures },
  MineAnimator{}, PairHintController{}, elements.figures, elements.pieces,
  box{ "boardSounds", TavroImageResLoader{ customGroups = { "Audio:merge_game" } } },
  place.behind(1),
  box{ "page", w = 768, h = 1536,
    scroll{ "scrollView", name = "boardContent", left = -192, right = -192, top = 0, h = 1288, board() },
    box{ Pointer{}, w = 768, h = 232, top = 0 },  -- keeps taps on the gate from cells behind it
    place.gate(1),
    picture{ sprite = "mine:shade", tint = "#140F24C0", scale = 6, w = 768, h = 110, top = 1520 },
    over.prizes(), over.rule(), over.item_bar(), box{ "hand", fill = 0 } },
  topBar(), over.way_back(),
  include "parts/speaker",
  box{ "cellPopups", CellPopups{} },
  elements.templates }
