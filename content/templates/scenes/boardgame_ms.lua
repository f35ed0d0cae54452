-- The picnic game: a ring of fields around a toy village, with a tray for the die. All players are in a row at the top.
local field, player = include "parts/boardgame_field", include "parts/boardgame_player"
local topBar, sample = include "parts/boardgame_top_bar", include "parts/boardgame_sample"
local nav, wide = include "parts/nav", include "parts/wide"

-- Clockwise from the upper left corner. The event's script defines what each name stands for.
local ring = {
  field.start "gift", field.points(1, "10"), field.prize("gold", "icons:gold_icon", "25"),
  field.points(2, "20"), field.points(1, "10"), field.free(),
  field.points(3, "30"), field.prize("flower", "items:flowers_6"), field.points(1, "10"),
  field.points(2, "20"), field.double(), field.points(2, "20"),
  field.prize("energy", "icons:energy_icon", "10"), field.points(1, "10"),
  field.prize("parcel", "icons:parcel"), field.points(3, "30"), field.free(),
  field.points(4, "50"), field.prize("diamonds", "icons:diamonds_icon", "2"),
  field.points(1, "10"), field.double(), field.points(2, "20"),
  field.points(3, "30"), field.prize("gift", "icons:gift"),
}

-- Converts an index of the grid, 6 columns and 8 rows, to a field. Only the outer cells are used.
local function place(i)
  local column, line = (i - 1) % 6, (i - 1) // 6
  if line == 0 then return ring[column + 1] end
  if column == 5 then return ring[6 + line] end
  if line == 7 then return ring[18 - column] end
  return column == 0 and ring[25 - line] or box{}
end

-- --- Animated parts

-- Turns slowly, and faster while the die rolls.
local function sails()
  local function turning(name, seconds)
    return clip{ name, seconds = seconds, loop = true, sails = { turn = { { 0, 0 }, { seconds, -360 } } } }
  end
  return skeleton{ "mill", left = 426, top = 416, size = 180,
    picture{ "sails", sprite = "boardgame_ms:sails", fill = 0 }, turning("idle", 24), turning("roll", 5) }
end

-- Ants that cross the blanket now and then.
local function ants()
  return skeleton{ "ants", w = 220, h = 64, x = 60, top = 1290,
    picture{ "line", sprite = "boardgame_ms:ants", fill = 0 },
    clip{ "idle", seconds = 90, loop = true, line = { x = { { 0, 480 }, { 60, -700 }, { 90, -700 } } } } }
end

local function figure()
  return box{ "tokenRt", size = 106, left = 626, top = 423,
    picture{ "tokenImage", FlipImage{ flipType = "None" }, sprite = "boardgame_ms:token_6", w = 110, h = 152, y = 24 } }
end

-- In the middle of the tray
local function dice()
  return box{ "dice", left = 342, top = 894, size = 84,
    Dice{ diceCount = 1, spawnPoints = { { 0, 0 } }, content = ".",
      throwForce = { -4, 10, 6.5 }, throwForceDeviation = { 1, 1, 1 } },
    sample = picture{ sprite = "boardgame_ms:die_lying", size = 130, x = -20, y = 14 },
    template(box{ "die", Die{}, size = 84 }) }
end

-- --- Lower edge

local function rollButton()
  return picture{ "btnRoll", CurrencyButton{ label = "caption", soundClick = "preload:menu_click" },
    sprite = "btn_play", w = 384, h = 120, y = 8, clicks = true, on = "gold",
    row{ fill = 0, gap = 10, pad = { 14, 0, 22, 8 }, picture{ sprite = "boardgame_ms:die", size = 100 },
      text{ "caption", text = "@ROLL", size = 56, wide = true, fit = true },
      row{ "valuePanel", sprite = "tag_coral", on = "coral", h = 46, gap = 2, pad = { 8, 0, 13, 2 },
        picture{ "iconImage", sprite = "icons:ticket", size = 40 }, text{ "valueText", size = 28, sample = "30" } } } }
end

return scene{ "boardgame_ms", BoardGameMainScreen{ leaderboardHandler = "scrollRect" },
  MusicInTurn{ pieces = { "picnic" }, ambience = "meadow" },
  wide{ sprite = "boardgame_ms:blanket", w = 1152, h = 1712 },
  picture{ "corner", sprite = "boardgame_ms:corner", left = -142, bottom = -96 },
  picture{ "corner", sprite = "boardgame_ms:corner", right = -142, bottom = -96, scale = { -1, 1 } },
  box{ "page", w = 768, h = 1536,
    scroll{ "scrollRect", open = true, HorizontalLeaderboardHandler{ scrollRect = ".", contentLayoutGroup = "scoresContent" },
      name = "scoresContent", sideways = true, left = 0, right = 0, top = 96, h = 190, gap = 12,
      pad = { 20, 14, 20, 6 }, sample = sample.players(player) },
    picture{ sprite = "boardgame_ms:board", left = -10, top = 274 }, sails(), ants(),
    grid{ "fieldRoot", left = 36, top = 305, cell = { 106, 106 }, gap = { 12, 12 }, columns = 6, each(48, place) },
    figure(), dice() },
  topBar(),
  box{ "footerPanel", Group{}, OffTheEdge{}, RectTransformAnim{ shiftVector = { 0, -100 } }, w = 768, h = 150,
    bottom = 22,
    nav("btnBack", -292, "icons:garden", "@boardgame_ms:GARDEN", BackToMainScreenButton{ button = "." }, CurrencyUIHandlerStub{},
      EscKeyHandler{ button = "." }, dot{ "notification", top = -12, right = -10, hidden = true }),
    rollButton(), nav("btnOffer", 292, "icons:ticket", "@boardgame_ms:TICKETS") },
  include "parts/speaker",
  template(picture{ "carrot", sprite = "common:boardgame_score_icon", size = 60 }),
  template(player{ "scoreItem" }), template(player{ "scoreItemPlayer", own = true }) }
