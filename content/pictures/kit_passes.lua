-- Draws the frames of passes, daily tasks and their cards.
group{ "kit" }

local colors = require "pictures/kit/colors"
local CREAM, themes = colors.cream, colors.themes

-- The line of a pass: sand, or the colour of the season where it has been reached
for name, look in sorted{
  pass_line = { "#A9794A", "#DDBB85", "#F3DDB2" }, pass_line_done = { themes.violet.edge, "#AC7FEA", "#D9BEFB" },
} do
  mark{ name, area(0, 0, 14, 24, 0, look[1]) .. area(2, 0, 10, 24, 0, look[2]) ..
    area(3.5, 0, 3, 24, 0, look[3], { opacity = 0.8 }) }
  mark{ name:gsub("line", "twig"), area(0, 0, 24, 10, 0, look[1]) .. area(0, 1.5, 24, 7, 0, look[2]) ..
    area(0, 2.5, 24, 2, 0, look[3], { opacity = 0.8 }) }
end
mark{ "step_paid", under = disc(28, 28, 27, "#3B2412"),
  disc(28, 28, 28, "#FFFFFF") .. disc(28, 28, 23.5, themes.violet.fill) ..
    area(14, 9, 28, 10, 5, "#FFFFFF", { opacity = 0.3 }) }
panel{ "pass_row", 20, { fill = "#FFFFFF", opacity = 0.42 } }

-- Cards beside the orders that aren't orders: cream, with a border in the colour of their subject
panel{ "daily", 22, tall = 142, { fill = "#F6FCFF #DDF1FA", edge = "#5DBDE6", line = 3.5 } }
panel{ "daily_complete", 22, tall = 142, halo = "#FFD23F", { fill = "#FFF9D6 #FFE68C", edge = "#FFA726", line = 4 } }
panel{ "card_week", 22, tall = 142, { fill = "#FCF8FF #EADCFC", edge = "#A983DF", line = 3.5 } }
panel{ "card_gold", 22, tall = 142, { fill = CREAM, edge = "#F2B03C", line = 3.5 } }
