-- How the frames of contests are drawn.
group{ "kit" }

-- Their card on the ribbon of wishes
panel{ "card_contest", 22, tall = 142, { fill = "#F4FFFC #CFF5EC", edge = "#3FBFAE", line = 3.5 } }
