-- The drawn pictures of the group "kit", one line each: name, width and height in canvas units, then
--   corners  what never stretches, from each edge: one number, or { left, top, right, bottom }. Without it nothing does
--   tile     repeated instead of stretched
--   shadow   "panel" or "small": the picture reaches beyond its rectangle by the margins below, so that sizes, corners
--            and taps don't count it
-- How they are drawn stands in content/pictures/kit.lua.
local margins = {                          -- left, top, right, bottom
  panel = { 18, 12, 18, 26 },              -- 7 down, blur 6
  small = { 8, 6, 8, 12 },                 -- 3 down, blur 2.5
}

return {
  margins = margins,

  -- Panels
  { "window", 140, 140, corners = 58, shadow = "panel" },           -- wood with a light line, cream from 14 inside
  { "wood", 100, 160, corners = 40, shadow = "panel" },             -- the board's frame
  { "bed", 80, 160, corners = 30 },                                 -- inside it, darker
  { "card", 72, 120, corners = 28, shadow = "panel" },
  { "card_small", 64, 100, corners = 24, shadow = "small" },
  { "card_ready", 64, 100, corners = 24, shadow = "small" },        -- a complete order: green edge and glow
  { "row", 56, 80, corners = 22 },
  { "row_best", 56, 80, corners = 24 },
  { "inset", 64, 80, corners = 26 },                                -- sunk into the cream
  { "bar", 72, 96, corners = 28, shadow = "panel" },                -- under the board: the chosen item
  { "popup", 64, 64, corners = 24, shadow = "small" },              -- a short message above a cell
  { "shade", 8, 8, corners = 2 },                                   -- darkens what lies under a window
  { "white", 8, 8, corners = 2 },                                   -- plain, to be tinted
  { "tab", 56, 60, corners = { 20, 29, 20, 29 } },                  -- one of several pages
  { "tab_on", 56, 60, corners = { 20, 29, 20, 29 }, shadow = "small" },    -- the shown one

  -- Buttons: the white strip doesn't stretch in height, so each height has its own picture
  { "btn_green", 72, 72, corners = { 26, 35, 26, 35 }, shadow = "small" },
  { "btn_blue", 72, 72, corners = { 26, 35, 26, 35 }, shadow = "small" },
  { "btn_coral", 72, 72, corners = { 26, 35, 26, 35 }, shadow = "small" },
  { "btn_gold", 72, 72, corners = { 26, 35, 26, 35 }, shadow = "small" },
  { "btn_cream", 72, 72, corners = { 26, 35, 26, 35 }, shadow = "small" },
  { "btn_off", 72, 72, corners = { 26, 35, 26, 35 }, shadow = "small" },
  { "btn_green_small", 48, 44, corners = { 20, 21, 20, 21 }, shadow = "small" },
  { "btn_blue_small", 48, 44, corners = { 20, 21, 20, 21 }, shadow = "small" },
  { "btn_coral_small", 48, 44, corners = { 20, 21, 20, 21 }, shadow = "small" },
  { "btn_gold_small", 48, 44, corners = { 20, 21, 20, 21 }, shadow = "small" },
  { "btn_cream_small", 48, 44, corners = { 20, 21, 20, 21 }, shadow = "small" },
  { "btn_off_small", 48, 44, corners = { 20, 21, 20, 21 }, shadow = "small" },
  { "close", 60, 60, shadow = "small" },                            -- coral, round, white edge and cross
  { "info", 40, 40, shadow = "small" },                             -- blue, round, a white i
  { "plus", 36, 36, shadow = "small" },                             -- green, radius 12
  { "gear", 52, 52, shadow = "small" },                             -- cream, radius 16, without a mark
  { "nav", 84, 76, shadow = "small" },                              -- the buttons at the bottom
  { "nav_home", 96, 88, shadow = "small" },                         -- the one in the middle, gold

  -- Small parts
  { "ribbon", 200, 92, corners = { 60, 45, 60, 45 }, shadow = "small" },   -- a window's title
  { "pill", 60, 46, corners = { 24, 22, 24, 22 } },                 -- behind a currency
  { "level", 72, 72, shadow = "small" },                            -- blue disc in a white ring
  { "level_ring", 72, 72 },                                         -- gold, over the disc, filled clockwise
  { "tag_blue", 32, 30, corners = { 15, 14, 15, 14 } },
  { "tag_coral", 32, 30, corners = { 15, 14, 15, 14 } },
  { "tag_green", 32, 30, corners = { 15, 14, 15, 14 } },
  { "tag_gold", 32, 30, corners = { 15, 14, 15, 14 } },
  { "badge", 32, 32, corners = { 15, 15, 15, 15 }, shadow = "small" },     -- red with a white edge
  { "slot", 70, 70, corners = 18 },
  { "slot_have", 70, 70, corners = 18 },                            -- green: the item is there
  { "slot_next", 70, 70 },                                          -- dashed edge
  { "track", 40, 26, corners = { 15, 12, 15, 12 } },
  { "fill", 28, 20, corners = { 11, 9, 11, 9 } },
  { "knob", 48, 48, shadow = "small" },
  { "toggle_off", 104, 56 },
  { "toggle_on", 104, 56 },
  { "toggle_knob", 48, 48, shadow = "small" },
  { "field", 56, 68, corners = { 22, 33, 22, 33 } },                -- a line to type into
  { "tick", 28, 28 },                                               -- green disc, white edge
  { "arrow", 30, 26 },                                              -- #C9A36B, to the right
  { "play", 26, 30 },                                               -- white triangle with an edge: watch a film
  { "unknown", 50, 60 },                                            -- a pale question mark
  { "spinner", 48, 48 },

  -- The board
  { "cell", 96, 94 },                                               -- light sand, drawn 1 from the top of its 96
  { "squares", 200, 200, tile = true },                             -- darkens every second cell
  { "cell_gold", 96, 94 },                                          -- under an emitter
  { "cell_now", 96, 94 },                                           -- the shown item in its chain: #FFD65C
  { "cell_plain", 96, 94 },                                         -- the others: #F3DFB6
  { "closed", 96, 94 },                                             -- a parcel seen from above
  { "closed_level", 96, 94 },                                       -- without the seal, for a lock and "Level 15"
  { "web", 96, 94 },
  { "bubble", 90, 90 },
  { "timer", 30, 30 },                                              -- on an item that is growing; white
  { "timer_fill", 30, 30 },                                         -- what is left of its time
  { "selection", 100, 100 },
  { "ground", 68, 18 },                                             -- the soft shadow under an item
  { "glow", 128, 128 },                                             -- white, soft, round: for light and effects

  -- Scenery
  { "meadow", 1152, 1712 },                                         -- sky, sea, sand and lawn behind the board

  -- Particles, white
  { "dot", 16, 16 },
  { "ring", 64, 64 },
  { "star", 32, 32 },
  { "spark", 24, 24 },                                              -- four points
  { "puff", 48, 48 },                                               -- a soft cloud of dust
  { "leaf", 24, 16 },
  { "rays", 256, 256 },                                             -- turn behind a reward
}
