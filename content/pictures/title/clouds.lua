-- Gardens saved in the cloud: a cloud with a house between two trees, 300 wide around its centre.
local cottage = require "pictures/cottage/cottage"
local frame = require "pictures/title/frame"
local nature = require "pictures/garden/nature"
local sky = require "pictures/garden/sky"

local clouds = {}

-- `isNewer` adds balloons, which mark the garden with more progress.
function clouds.garden(isNewer)
  local flowers = daisy(-46, 38, 1, "#FFFFFF") .. daisy(64, 40, 1, "#FFD3E2") .. daisy(24, 44, 1, "#FFE07A")
  return at(0, 44, sky.cloud(0, 0, 2.5, 1, "#FFFFFF #FFFFFF #BFE2F5"), { 1.1, 0.9 }) ..
    flat("M-116 30Q-60 2 0 2T116 30Q60 50 0 50T-116 30Z", "#C4EC84 #86D06A #4FA85C", "", fromAbove) ..
    nature.farTree(-78, 30, 1.2, 3, "pink") .. nature.farTree(88, 32, 0.9, 5, "green") ..
    at(6, 32, cottage.new(), 0.26) .. flowers ..
    (isNewer and emoji("1f388", 74, -50, 50, { turn = 10 }) .. emoji("1f388", 102, -30, 42, { turn = 18 }) or "")
end

-- A round icon with a white line
function clouds.mark(fill, path)
  return disc(0, 2, 23, "#3B2412", { opacity = 0.3, blur = 2 }) .. disc(0, 0, 23, "#FFFFFF") .. disc(0, 0, 19, fill) ..
    line(path, "#FFFFFF", 5.5)
end

-- A phone that shows the house
local function phone(turn)
  local screen = "M-28 -44H28V44H-28Z"
  local lawn = flat("M-40 18Q0 0 40 14V50H-40Z", "#B4E474 #5BB152", "", fromAbove)
  return at(0, 0, solid("M-36 -48Q-36 -58 -26 -58H26Q36 -58 36 -48V48Q36 58 26 58H-26Q-36 58 -36 48Z",
    "#6F8FC0 #3D5A94 #20305E", { depth = 6 }) .. flat(screen, "#8AD6F6 #D9F4F6", "", fromAbove) ..
    cut(screen, lawn .. at(0, 28, cottage.new(), 0.11)) .. line("M-10 51H10", "#FFFFFF", 3.4, { opacity = 0.7 }), 1, turn)
end

-- One garden in the cloud and two phones: 564 x 230, with rounded corners
function clouds.shared()
  local ways = "M112 126Q124 66 182 58M452 126Q440 66 382 58"
  local far = { { 60, 40, 0.7, 0.8 }, { 500, 46, 0.8, 0.8 }, { 30, 214, 1.1, 0.75 }, { 540, 218, 1.2, 0.75 } }
  return cut(frame(564, 230, 24), area(0, 0, 564, 230, 0, "#45B2E8 #8AD6F6 #D3F3F8") ..
    spot(282, 96, 280, 150, "#FFFFFF", 0.55) .. sky.clouds(far) ..
    line(ways, "#FFFFFF", 7, { more = 'stroke-dasharray="1 15"' }) .. at(282, 122, clouds.garden(), 1.2) ..
    at(88, 150, phone(-8), 1.06) .. at(476, 150, phone(8), 1.06)) ..
    edge(0, 0, 564, 230, 24, "#FFFFFF", 3, { opacity = 0.55 })
end

return clouds
