-- Draws the frames of events, rewards, rankings, the shop and the tutorial.
group{ "kit" }

local colors = require "pictures/kit/colors"
local CREAM, PAPER, themes = colors.cream, colors.paper, colors.themes

-- Small parts in the colour of their event or offer
for _, name in ipairs{ "blue", "violet", "teal" } do
  panel{ "chip_" .. name, 20, { fill = themes[name].dark }, { edge = "#FFFFFF", line = 2.5, opacity = 0.55 } }
end
for _, name in ipairs{ "coral", "violet", "green" } do
  local theme = themes[name]
  mark{ "flag_" .. name, shape("M0 34H14V48Z", theme.fold) ..
    shape("M0 4Q0 0 4 0H88Q91 0 89 3L79 17L89 31Q91 34 88 34H0Z", theme.fill, { from = 0, to = 34 }) ..
    area(5, 4, 72, 7, 3.5, "#FFFFFF", { opacity = 0.27 }) .. line("M2 32.8H87", theme.edge, 2.4, { opacity = 0.8 }) }
end
for _, name in ipairs{ "green", "violet", "teal", "gold" } do
  panel{ "fill_" .. name, 14, { fill = themes[name].fill },
    { 4, high = 0.26, radius = 4, fill = "#FFFFFF", opacity = 0.42 } }
end

-- The background of a reward: a blue evening that makes gold shine
mark{ "night", area(0, 0, 8, 8, 0, "#0D3557", { opacity = 0.88 }) }

-- Rewards
panel{ "prize", 18, tall = 92, { fill = PAPER, edge = "#E3BD86", line = 2.5 } }
panel{ "prize_ready", 20, tall = 92, halo = "#FFD23F", { fill = "#FFF9D6 #FFE68C", edge = "#FFA726", line = 4 } }
panel{ "prize_taken", 18, tall = 92, { fill = "#E1F5BC #D3EFA6", edge = "#9FD36F", line = 2.5 } }
panel{ "prize_paid", 18, tall = 92, { fill = "#F8F1FF #E6D5FD", edge = "#A983DF", line = 2.5 } }

-- Progress bars
panel{ "track_big", 18, { fill = "#8F6232" }, { down = 2.5, fill = "#C79C62 #DDBB85" } }
mark{ "step", under = disc(24, 24, 23, "#3B2412"), disc(24, 24, 24, "#FFFFFF") .. disc(24, 24, 20, "#E9D0A4 #D9B680") }
mark{ "step_done", under = disc(24, 24, 23, "#3B2412"),
  disc(24, 24, 24, "#FFFFFF") .. disc(24, 24, 20, "#8EDB53 #4BAE2E") .. line("M15.5 25L21.5 31L33 18", "#FFFFFF", 5.6) }
mark{ "step_now", under = disc(28, 28, 27, "#3B2412"),
  disc(28, 28, 28, "#FFFFFF") .. disc(28, 28, 23.5, "#FFD65C #FF9F2E") ..
    area(14, 9, 28, 10, 5, "#FFFFFF", { opacity = 0.3 }) }

-- Ranking
panel{ "row_own", 20, tall = 80, halo = "#FFC93C", { fill = "#FFF8D2 #FFE792", edge = "#FFA726", line = 4 } }
for name, color in sorted{ portrait = "#FFFFFF", portrait_own = "#FFB52E" } do
  mark{ name, under = disc(34, 34, 33, "#3B2412"),
    disc(34, 34, 34, color) .. disc(34, 34, 29.5, "#9ADCF6 #D9F3FB #A9DE7C") }
end
mark{ "place", disc(22, 22, 22, "#E3BD86", { opacity = 0.45 }) }

-- Shop
panel{ "offer", 24, tall = 296, { fill = "#FFF0AE #FFD671 #FFC04A", edge = "#F29A1F", line = 4 },
  { 4, edge = "#FFFFFF", line = 2.5, opacity = 0.6 } }
panel{ "niche", 26, tall = 220, { fill = "#E0BD88" }, { down = 3, fill = "#F2DDB2 #FBEBCB" } }
mark{ "shelf", area(8, 16, 104, 18, 6, "#3B2412", { blur = 4, opacity = 0.3 }) ..
  area(0, 0, 120, 13, 6, "#FFDCA8 #EDB577") .. area(0, 9, 120, 21, 6, "#DD9A58 #B8713A") ..
  area(0, 9, 120, 3, 1.5, "#8A4F24", { opacity = 0.35 }) .. area(4, 2, 112, 3, 1.5, "#FFFFFF", { opacity = 0.5 }) }

-- A stripe of the awning, 64 wide, with a fold above its rounded end
local function stripe(x, fill, fold)
  return shape(string.format("M%d 0H%dV84A32 28 0 0 1 %d 84Z", x, x + 64, x), fill, { from = 0, to = 112 }) ..
    shape(string.format("M%d 78V84A32 28 0 0 0 %d 84V78A32 28 0 0 1 %d 78Z", x, x + 64, x), fold, { opacity = 0.55 })
end
mark{ "awning", stripe(0, "#FF8D6B #F2653F", "#C9431F") .. stripe(64, "#FFFDF6 #FFEFCF", "#E3BD86") ..
  area(0, 0, 128, 9, 0, "#FFFFFF", { opacity = 0.22 }) }

-- Tutorial
panel{ "speech", 34, tall = 180, { fill = CREAM, edge = "#E9C48F", line = 3.5 } }
mark{ "speech_tail", shape("M12 52Q14 24 0 2Q46 14 60 52Z", "#FFFBF0") ..
  line("M12 47Q14 24 0 2Q46 14 59 47", "#E9C48F", 3.5) }
-- A hand with a white outline of 5
mark{ "pointer", '<filter id="edge" x="-20%" y="-20%" width="140%" height="140%"><feMorphology in="SourceAlpha" ' ..
  'operator="dilate" radius="5"/><feGaussianBlur stdDeviation="1"/><feComponentTransfer result="wide"><feFuncA ' ..
  'type="linear" slope="3" intercept="-0.6"/></feComponentTransfer><feFlood flood-color="#FFFFFF"/><feComposite ' ..
  'in2="wide" operator="in"/><feMerge><feMergeNode/><feMergeNode in="SourceGraphic"/></feMerge></filter>' ..
  '<g filter="url(#edge)">' .. emoji("1f446", 70, 70, 122) .. "</g>" }
