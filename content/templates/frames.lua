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
  { "window_violet", 140, 140, corners = 58, shadow = "panel" },    -- seasons and passes
  { "window_teal", 140, 140, corners = 58, shadow = "panel" },      -- contests
  { "band_violet", 60, 60, corners = 24 },                          -- a coloured ground inside a window
  { "band_teal", 60, 60, corners = 24 },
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
  { "plus_off", 36, 36, shadow = "small" },                         -- its way leads to where the player is
  { "gear", 52, 52, shadow = "small" },                             -- cream, radius 16, without a mark
  { "nav", 84, 76, shadow = "small" },                              -- the buttons at the bottom
  { "nav_home", 96, 88, shadow = "small" },                         -- the one in the middle, gold

  -- Small parts
  { "ribbon", 200, 92, corners = { 60, 45, 60, 45 }, shadow = "small" },   -- a window's title
  { "ribbon_violet", 200, 92, corners = { 60, 45, 60, 45 }, shadow = "small" },
  { "ribbon_teal", 200, 92, corners = { 60, 45, 60, 45 }, shadow = "small" },
  { "ribbon_gold", 200, 92, corners = { 60, 45, 60, 45 }, shadow = "small" },
  { "pill", 60, 46, corners = { 24, 22, 24, 22 } },                 -- behind a currency
  { "energy_panel2", 60, 46, corners = { 24, 22, 24, 22 } },        -- the same while taps count twice
  { "btn_energy_x1_normal", 62, 78, shadow = "small" },             -- under the bolt: how much a tap takes and gives
  { "btn_energy_x2_normal", 62, 78, shadow = "small" },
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

  -- The main screen and the gardens
  { "btn_play", 130, 116, corners = { 56, 57, 56, 57 }, shadow = "panel" },  -- gold: the way to the board
  { "level_large", 210, 210, shadow = "panel" },                    -- for a new level
  { "spot", 108, 118, shadow = "small" },                           -- a cream drop: what a part of the garden needs
  { "spot_ready", 108, 118, shadow = "small" },                     -- the gold for it is there
  { "spot_place", 150, 96 },                                        -- where it is dragged to
  { "rising_light", 96, 40, corners = { 40, 0, 40, 0 } },           -- runs along the edge of what is being restored
  { "hint_arrow", 76, 64, shadow = "small" },                       -- from the one to the other
  { "photo", 60, 60, corners = 26, shadow = "small" },              -- white frame of a picture
  { "photo_cover", 60, 60, corners = 20 },                          -- darkens one that is locked

  -- Events
  { "chip_blue", 52, 40, corners = { 21, 20, 21, 20 } },            -- behind a time
  { "chip_violet", 52, 40, corners = { 21, 20, 21, 20 } },
  { "chip_teal", 52, 40, corners = { 21, 20, 21, 20 } },
  { "night", 8, 8, corners = 2 },                                   -- instead of "shade" where something is celebrated

  -- Prizes
  { "prize", 56, 56, corners = 22, shadow = "small" },
  { "prize_ready", 56, 56, corners = 24, shadow = "small" },        -- gold edge, light around it: take it
  { "prize_taken", 56, 56, corners = 22 },                          -- green and flat
  { "prize_paid", 56, 56, corners = 22, shadow = "small" },         -- violet: comes with the pass

  -- Ways to a goal
  { "track_big", 48, 36, corners = { 19, 17, 19, 17 } },
  { "fill_green", 36, 28, corners = { 14, 13, 14, 13 } },
  { "fill_violet", 36, 28, corners = { 14, 13, 14, 13 } },
  { "fill_teal", 36, 28, corners = { 14, 13, 14, 13 } },
  { "fill_gold", 36, 28, corners = { 14, 13, 14, 13 } },
  { "step", 48, 48, shadow = "small" },                             -- still to come
  { "step_done", 48, 48, shadow = "small" },
  { "step_now", 56, 56, shadow = "small" },
  { "step_paid", 56, 56, shadow = "small" },                        -- reached on the way of a pass
  { "pass_line", 14, 24, corners = { 6, 4, 6, 4 } },                -- the way of a pass, from prize to prize
  { "pass_line_done", 14, 24, corners = { 6, 4, 6, 4 } },
  { "pass_twig", 24, 10, corners = { 4, 4, 4, 4 } },                -- from there to the prizes
  { "pass_twig_done", 24, 10, corners = { 4, 4, 4, 4 } },
  { "daily", 64, 100, corners = 24, shadow = "small" },              -- the card of today's tasks
  { "daily_complete", 64, 100, corners = 24, shadow = "small" },     -- one of them brings something
  { "card_week", 64, 100, corners = 24, shadow = "small" },          -- the card of a week's event
  { "card_gold", 64, 100, corners = 24, shadow = "small" },          -- that of a gift
  { "card_contest", 64, 100, corners = 24, shadow = "small" },       -- that of a contest
  { "pass_row", 56, 60, corners = 24 },                             -- a light one, to be laid under every second row

  -- Ranking
  { "row_own", 56, 80, corners = 24, shadow = "small" },            -- gold with a light around it
  { "portrait", 68, 68, shadow = "small" },
  { "portrait_own", 68, 68, shadow = "small" },
  { "place", 44, 44 },                                              -- under a number that has no medal

  -- Shop
  { "offer", 64, 80, corners = 28, shadow = "small" },
  { "flag_coral", 90, 48, corners = { 26, 22, 34, 22 }, shadow = "small" },  -- folds behind the card's left edge
  { "flag_violet", 90, 48, corners = { 26, 22, 34, 22 }, shadow = "small" },
  { "flag_green", 90, 48, corners = { 26, 22, 34, 22 }, shadow = "small" },
  { "shelf", 120, 34, corners = { 40, 16, 40, 16 }, shadow = "panel" },
  { "niche", 72, 100, corners = 30 },                               -- the wall behind what stands on a shelf
  { "awning", 128, 112, tile = true },

  -- First steps
  { "speech", 84, 84, corners = 38, shadow = "panel" },
  { "speech_tail", 62, 52 },                                        -- 5 over the upper edge; points up left
  { "drag", 134, 62 },                                              -- an arrow from one item to its neighbour
  { "hole", 160, 160, corners = 72 },                               -- dark around a soft hole that begins 26 inside
  { "pointer", 140, 140 },                                          -- a hand with a white edge; its tip is at (58, 8)

  -- The board
  { "cell", 96, 94 },                                               -- light sand, drawn 1 from the top of its 96
  { "squares", 200, 200, tile = true },                             -- darkens every second cell
  { "cell_gold", 96, 94 },                                          -- under an emitter
  { "cell_now", 96, 94 },                                           -- the shown item in its chain: #FFD65C
  { "cell_plain", 96, 94 },                                         -- the others: #F3DFB6
  { "closed", 96, 94 },                                             -- a parcel seen from above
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
