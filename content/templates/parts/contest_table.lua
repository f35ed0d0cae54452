-- The table of a tournament, over the whole screen: the scenery at the top, two judges who look over the edge, and the
-- ranking below. Takes the window's name and class, and
--   group       its pictures
--   ground      the colour below the scenery
--   falling     colours of the falling leaves
--   icon        of the points
--   rowClass    the component that fills a row
--   trophy      whether chests may contain a trophy
--   gifts       whether there are rewards for points
--   rows        samples for parts/contest_row
--   own         the player's rank in them; or pinned: the player's row at the lower edge
local contest_row, host = include "parts/contest_row", include "parts/host"
local falling, wide = include "parts/falling", include "parts/wide"

-- A gift box that shakes now and then.
local function gift()
  return skeleton{ "shaking", fill = 0, picture{ "gift", sprite = "icons:gift", fill = 0, pivot = { 0.5, 0.1 } },
    clip{ "idle", seconds = 4, loop = true, gift = { turn = { { 3, 0 }, { 3.12, 7, "outSine" }, { 3.3, -7, "inOutSine" },
      { 3.48, 5, "inOutSine" }, { 3.66, -3, "inOutSine" }, { 3.8, 0, "inOutSine" } } } } }
end

-- The progress towards the next gift.
local function next_gift(p)
  return row{ "waypointsPanel", top = 422, h = 72, gap = 14, picture{ sprite = p.icon, size = 62 },
    progress{ "progressSlider", label = "progressText", color = "teal", w = 440, value = 0.62, sample = "Gift 3 of 8" },
    picture{ "waypointReward", TavroButton{ soundClick = "preload:menu_click" }, Pointer{}, w = 72, h = 72, gift() } }
end

-- Replaces the rows when there is no connection.
local function offline_message()
  return column{ "errorMessage", w = 560, y = 90, gap = 18, hidden = true,
    picture{ sprite = "messages:offline" }, text{ wide = true, wrap = true, size = 29, text = "@contests:NO_NETWORK" } }
end

return function(p)
  local name = p[1]
  local function line(row_name, own, sample)
    return contest_row{ row_name, class = p.rowClass, icon = p.icon, own = own, trophy = p.trophy, sample = sample }
  end
  return box{ name, component(name){}, Group{}, WindowFadeAnimation{}, fill = 0,
    MusicInTurn{ pieces = { "fair" }, ambience = "meadow", rest = 3600 },  -- once, even if the window closes
    box{ "customBack", Group{}, fill = 0, picture{ sprite = "white", tint = p.ground, fill = 0, clicks = true },
      wide{ sprite = p.group .. ":sides", top = 699 }, wide{ sprite = p.group .. ":scenery", top = 0 },
      falling(1100, p.falling) },
    box{ "page", OffTheEdge{}, w = 768, top = 0, bottom = 0,
      host(p.group .. ":judge_1", 240, 3.2, { left = 22, top = 132 }),
      host(p.group .. ":judge_2", 240, 3.8, { right = 22, top = 132 }), picture{ sprite = p.group .. ":steps", top = 134 },
      picture{ sprite = "window_teal", left = 6, right = 6, top = 392, bottom = 8 },
      box{ "tournamentView", TournamentView{}, left = 20, right = 20, top = p.gifts and 500 or 422, bottom = 24,
        scroll{ "scrollView", name = "rows", class = "OptimizedScrollView", soft = true, fill = 0, gap = 2,
          pad = { 12, 6, 12, 8 },
          sample = each(p.rows, function(sample) return line("row", sample[1] == p.own, sample) end) },
        box{ "hoverTopPos", w = 704, h = 90, top = 0 },
        box{ "hoverBottomPos", w = 704, h = 90, bottom = 0,
          sample = p.pinned and line("hoverItem", true, p.pinned) or nil },
        offline_message(), button{ "btnRetry", w = 300, y = -110, text = "@contests:RETRY", hidden = true },
        picture{ "spinner", ImageSpinner{}, sprite = "loading:turning", size = 110, hidden = true },
        box{ "okButtonPanel", hidden = true, h = 72, bottom = 20 },
        template(line("rowPrefab", false)), template(line("playerRowPrefab", true)) },
      p.gifts and next_gift(p),
      ribbon{ text = "@" .. name .. ":TITLE", color = "teal", w = 500, top = 22 },
      time{ "timerPanel", label = "timerText", color = "teal", top = 122, sample = "1d 3h" },
      press{ "btnInfo", sprite = "info", left = 24, top = 44, w = 52, h = 52 },
      press{ "btnClose", sprite = "close", right = 18, top = 40 } } }
end
