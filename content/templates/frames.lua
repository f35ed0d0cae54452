-- The pictures of the group "kit", one per line: name, width and height in canvas units, then
--   corners  the margins that don't stretch: one number, or { left, top, right, bottom }. Default: nothing stretches
--   tile     repeated instead of stretched
--   shadow   "panel" or "small": the picture extends beyond its rectangle by the margins below, which sizes, corners
--            and taps ignore
-- content/pictures/kit.lua draws them.
local margins = {                          -- left, top, right, bottom
  panel = { 18, 12, 18, 26 },              -- offset 7 down, blur 6
  small = { 8, 6, 8, 12 },                 -- offset 3 down, blur 2.5
}

return {
  margins = margins,

  -- Panels
  { "window", 140, 140, corners = 58, shadow = "panel" },           -- wood with a light line; cream from 14 inside
  { "window_violet", 140, 140, corners = 58, shadow = "panel" },    -- seasons and passes
  { "window_teal", 140, 140, corners = 58, shadow = "panel" },      -- tournaments
  { "band_violet", 60, 60, corners = 24 },                          -- a coloured background inside a window
  { "band_teal", 60, 60, corners = 24 },
  { "wood", 100, 160, corners = 40, shadow = "panel" },             -- the board's frame
  { "bed", 80, 160, corners = 30 },                                 -- inside it, darker
  { "card", 72, 120, corners = 28, shadow = "panel" },
  { "card_small", 64, 100, corners = 24, shadow = "small" },
  { "card_ready", 64, 100, corners = 24, shadow = "small" },        -- a complete order: green border and glow
  { "row", 56, 80, corners = 22 },
  { "row_best", 56, 80, corners = 24 },
  { "inset", 64, 80, corners = 26 },                                -- recessed into the cream
  { "bar", 72, 96, corners = 28, shadow = "panel" },                -- below the board: the selected item
  { "popup", 64, 64, corners = 24, shadow = "small" },              -- a short message above a cell
  { "shade", 8, 8, corners = 2 },                                   -- darkens the screen under a window
  { "white", 8, 8, corners = 2 },                                   -- plain, to be tinted
  { "tab", 56, 60, corners = { 20, 29, 20, 29 } },                  -- one of several tabs
  { "tab_on", 56, 60, corners = { 20, 29, 20, 29 }, shadow = "small" },    -- the selected one

  -- Buttons. Their white highlight must not stretch vertically, so each height has its own picture.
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
  { "close", 60, 60, shadow = "small" },                            -- coral, round, with white border and cross
  { "info", 40, 40, shadow = "small" },                             -- blue, round, a white i
  { "plus", 36, 36, shadow = "small" },                             -- green, radius 12
  { "plus_off", 36, 36, shadow = "small" },                         -- already on the screen that it leads to
  { "gear", 52, 52, shadow = "small" },                             -- cream, radius 16, without an icon
  { "nav", 84, 76, shadow = "small" },                              -- the buttons at the bottom
  { "nav_home", 96, 88, shadow = "small" },                         -- the gold one in the middle

  -- Small parts
  { "ribbon", 200, 92, corners = { 60, 45, 60, 45 }, shadow = "small" },   -- a window's title
  { "ribbon_violet", 200, 92, corners = { 60, 45, 60, 45 }, shadow = "small" },
  { "ribbon_teal", 200, 92, corners = { 60, 45, 60, 45 }, shadow = "small" },
  { "ribbon_gold", 200, 92, corners = { 60, 45, 60, 45 }, shadow = "small" },
  { "pill", 60, 46, corners = { 24, 22, 24, 22 } },                 -- behind a currency
  { "energy_panel2", 60, 46, corners = { 24, 22, 24, 22 } },        -- the same with the energy boost on
  { "btn_energy_x1_normal", 62, 78, shadow = "small" },             -- below the bolt: energy and items per tap
  { "btn_energy_x2_normal", 62, 78, shadow = "small" },
  { "level", 72, 72, shadow = "small" },                            -- blue disc in a white ring
  { "level_ring", 72, 72 },                                         -- gold, over the disc, filled clockwise
  { "tag_blue", 32, 30, corners = { 15, 14, 15, 14 } },
  { "tag_coral", 32, 30, corners = { 15, 14, 15, 14 } },
  { "tag_green", 32, 30, corners = { 15, 14, 15, 14 } },
  { "tag_gold", 32, 30, corners = { 15, 14, 15, 14 } },
  { "badge", 32, 32, corners = { 15, 15, 15, 15 }, shadow = "small" },     -- red with a white border
  { "slot", 70, 70, corners = 18 },
  { "slot_have", 70, 70, corners = 18 },                            -- green: the item is there
  { "slot_next", 70, 70 },                                          -- dashed border
  { "track", 40, 26, corners = { 15, 12, 15, 12 } },
  { "fill", 28, 20, corners = { 11, 9, 11, 9 } },
  { "knob", 48, 48, shadow = "small" },
  { "toggle_off", 104, 56 },
  { "toggle_on", 104, 56 },
  { "toggle_knob", 48, 48, shadow = "small" },
  { "field", 56, 68, corners = { 22, 33, 22, 33 } },                -- text input
  { "tick", 28, 28 },                                               -- green disc, white border
  { "arrow", 30, 26 },                                              -- #C9A36B, to the right
  { "play", 26, 30 },                                               -- outlined white triangle: watch a rewarded ad
  { "unknown", 50, 60 },                                            -- a pale question mark
  { "spinner", 48, 48 },

  -- The main screen and the gardens
  { "btn_play", 130, 116, corners = { 56, 57, 56, 57 }, shadow = "panel" },  -- gold: leads to the merge board
  { "level_large", 210, 210, shadow = "panel" },                    -- in the level-up window
  { "spot", 108, 118, shadow = "small" },                           -- a cream drop: what a stage needs
  { "spot_ready", 108, 118, shadow = "small" },                     -- the player has enough gold for it
  { "spot_place", 150, 96 },                                        -- the target of the drag
  { "rising_light", 96, 40, corners = { 40, 0, 40, 0 } },           -- runs along the edge of the part being restored
  { "hint_arrow", 76, 64, shadow = "small" },                       -- from the icon to its target
  { "photo", 60, 60, corners = 26, shadow = "small" },              -- white picture frame
  { "closeup", 100, 100, corners = 34 },                            -- open in the middle, where the close-up is seen
  { "photo_cover", 60, 60, corners = 20 },                          -- darkens a locked one

  -- Events
  { "chip_blue", 52, 40, corners = { 21, 20, 21, 20 } },            -- behind a remaining time
  { "chip_violet", 52, 40, corners = { 21, 20, 21, 20 } },
  { "chip_teal", 52, 40, corners = { 21, 20, 21, 20 } },
  { "night", 8, 8, corners = 2 },                                   -- replaces "shade" in celebrations

  -- Rewards
  { "prize", 56, 56, corners = 22, shadow = "small" },
  { "prize_ready", 56, 56, corners = 24, shadow = "small" },        -- gold border and glow: ready to be collected
  { "prize_taken", 56, 56, corners = 22 },                          -- green and flat
  { "prize_paid", 56, 56, corners = 22, shadow = "small" },         -- violet: only with the purchased pass

  -- Progress bars
  { "track_big", 48, 36, corners = { 19, 17, 19, 17 } },
  { "fill_green", 36, 28, corners = { 14, 13, 14, 13 } },
  { "fill_violet", 36, 28, corners = { 14, 13, 14, 13 } },
  { "fill_teal", 36, 28, corners = { 14, 13, 14, 13 } },
  { "fill_gold", 36, 28, corners = { 14, 13, 14, 13 } },
  { "step", 48, 48, shadow = "small" },                             -- not reached yet
  { "step_done", 48, 48, shadow = "small" },
  { "step_now", 56, 56, shadow = "small" },
  { "step_paid", 56, 56, shadow = "small" },                        -- reached on a purchased pass
  { "pass_line", 14, 24, corners = { 6, 4, 6, 4 } },                -- the line of a pass, from reward to reward
  { "pass_line_done", 14, 24, corners = { 6, 4, 6, 4 } },
  { "pass_twig", 24, 10, corners = { 4, 4, 4, 4 } },                -- from the line to the rewards
  { "pass_twig_done", 24, 10, corners = { 4, 4, 4, 4 } },
  { "daily", 64, 100, corners = 24, shadow = "small" },              -- the card of the daily tasks
  { "daily_complete", 64, 100, corners = 24, shadow = "small" },     -- a reward can be collected
  { "card_week", 64, 100, corners = 24, shadow = "small" },          -- the card of a weekly event
  { "card_gold", 64, 100, corners = 24, shadow = "small" },          -- of a gift
  { "card_contest", 64, 100, corners = 24, shadow = "small" },       -- of a tournament
  { "pass_row", 56, 60, corners = 24 },                             -- light background of every second row

  -- Ranking
  { "row_own", 56, 80, corners = 24, shadow = "small" },            -- gold with a glow
  { "portrait", 68, 68, shadow = "small" },
  { "portrait_own", 68, 68, shadow = "small" },
  { "place", 44, 44 },                                              -- below a number without a medal

  -- Shop
  { "offer", 64, 80, corners = 28, shadow = "small" },
  { "flag_coral", 90, 48, corners = { 26, 22, 34, 22 }, shadow = "small" },  -- folds behind the left edge of the card
  { "flag_violet", 90, 48, corners = { 26, 22, 34, 22 }, shadow = "small" },
  { "flag_green", 90, 48, corners = { 26, 22, 34, 22 }, shadow = "small" },
  { "shelf", 120, 34, corners = { 40, 16, 40, 16 }, shadow = "panel" },
  { "niche", 72, 100, corners = 30 },                               -- the wall behind the goods on a shelf
  { "awning", 128, 112, tile = true },

  -- Tutorial
  { "speech", 84, 84, corners = 38, shadow = "panel" },
  { "speech_tail", 62, 52 },                                        -- overlaps the upper edge by 5; points up and left
  { "pointer", 140, 140 },                                          -- white outline; the fingertip is at (58, 8)

  -- The board
  { "cell", 96, 94 },                                               -- light sand, drawn 1 below the top of the cell
  { "squares", 200, 200, tile = true },                             -- darkens every second cell
  { "cell_gold", 96, 94 },                                          -- under an emitter
  { "cell_now", 96, 94 },                                           -- the selected item in its chain: #FFD65C
  { "cell_plain", 96, 94 },                                         -- the others: #F3DFB6
  { "closed", 96, 94 },                                             -- a parcel seen from above
  { "web", 96, 94 },
  { "bubble", 90, 90 },
  { "emitter_timer_back", 30, 30 },                                 -- on an item in production; white
  { "emitter_timer", 30, 30 },                                      -- the remaining time
  { "bubble_timer_back", 30, 30 },                                  -- the same on an item in a bubble
  { "bubble_timer", 30, 30 },
  { "selection", 100, 100 },
  { "ground", 68, 18 },                                             -- soft shadow below an item
  { "glow", 128, 128 },                                             -- white, soft, round: for light effects

  -- Scenery
  { "meadow", 1152, 1712 },                                         -- sky, sea, sand and lawn behind the board

  -- Particles (white, to be tinted)
  { "dot", 16, 16 },
  { "ring", 64, 64 },
  { "star", 32, 32 },
  { "spark", 24, 24 },                                              -- with four points
  { "puff", 48, 48 },                                               -- a soft cloud of dust
  { "leaf", 24, 16 },
  { "rays", 256, 256 },                                             -- turns behind a reward
}
