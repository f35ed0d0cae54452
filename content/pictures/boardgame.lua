-- The picnic game: its screen, its windows, and the icon of its points.
local ants = require "pictures/picnic/ants"
local board = require "pictures/picnic/board"
local blanket = require "pictures/picnic/blanket"
local carrots = require "pictures/picnic/carrots"
local die = require "pictures/picnic/die"
local fields = require "pictures/picnic/fields"
local figure = require "pictures/picnic/figure"
local help = require "pictures/picnic/help"
local nature = require "pictures/garden/nature"
local atTable = require "pictures/picnic/table"
local ticket = require "pictures/picnic/ticket"
local village = require "pictures/picnic/village"

-- --- The screen

group{ "boardgame_ms", quality = 90 }

begin() mark{ "blanket", w = 1152, h = 1712, scale = 0.75, blanket.draw() }
-- Flowers close to the viewer, in both lower corners
begin() mark{ "corner", w = 290, h = 210, scale = 1, at(205, -1495, nature.corner(1, "1f33c")) }
begin() mark{ "board", w = 788, h = 1040, scale = 1.2, at(20, 10, board.draw()) }
begin() mark{ "sails", w = 180, h = 180, scale = 1.5, at(90, 90, village.drawSails(), village.sails.size) }

for kind in sorted(fields.kinds) do
  begin()
  mark{ "field_" .. kind, w = 126, h = 138, scale = 1.5, at(10, 6, fields.draw(kind)) }  -- the field itself is 106
end

for i, draw in ipairs(carrots) do
  begin()
  mark{ "carrots_" .. i, 84, 74, draw() }
end

-- The figure by direction, like the hands of a clock: 6 is down, 12 up, 3 to the right
for name, draw in sorted{ token_6 = figure.front, token_12 = figure.behind, token_3 = figure.side } do
  begin()
  mark{ name, w = 110, h = 152, at(55, 127, draw(), 0.846) }
end

mark{ "flag", 74, 74, emoji("1f6a9", 37, 37, 74) }
begin() mark{ "die", w = 100, h = 100, at(50, 50, die.draw(66, die.turned(32, 34, 14))) }
-- The die in its tray before the first roll; the die itself is 84
begin() mark{ "die_lying", w = 130, h = 130, at(65, 65, die.shadow(84, 0) .. die.draw(84, die.turned(0, -90, 17))) }

begin() mark{ "ants", 220, 64, ants() }

-- The points, also for texts
group{ "common", quality = 92 }
mark{ "boardgame_score_icon", 64, 64, emoji("1f955", 32, 32, 66) }

-- --- The windows

-- The banner of the first and the last window
group{ "boardgame_info_win", quality = 92 }
local frame = "M24 0H640A24 24 0 0 1 664 24V276A24 24 0 0 1 640 300H24A24 24 0 0 1 0 276V24A24 24 0 0 1 24 0Z"
begin()
mark{ "event_image", 664, 300, cut(frame, atTable()) .. edge(0, 0, 664, 300, 24, "#FFFFFF", 3, { opacity = 0.5 }) }

group{ "boardgame_offer_win", quality = 92 }
begin() mark{ "tickets", 560, 300, ticket.fan() }

group{ "boardgame_help_win", quality = 92 }
for i, draw in ipairs{ help.tickets, help.roll, help.prizes } do
  begin()
  mark{ "step_" .. i, 300, 200, draw() }
end
