-- Draws the frames of tournaments.
group{ "kit" }

-- Their card beside the orders
panel{ "card_contest", 22, tall = 142, { fill = "#F4FFFC #CFF5EC", edge = "#3FBFAE", line = 3.5 } }
