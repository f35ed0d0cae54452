-- The app icon. `content_builder SOURCES --pictures FOLDER` writes the files: "full" is the square that stores crop
-- themselves, the others have rounded corners, and the smallest shows little more than the head. Phones show
-- "android_notification_large" in reminders.
group{ "app_icon", quality = 92 }

local duckling = require "pictures/title/duckling"
local lilies = require "pictures/title/lilies"

-- Morning light, with rays around the centre.
local function background(x, y)
  local rays = steps(12, function(i)
    local from, to = math.rad(30 * i + 4), math.rad(30 * i + 18)
    return trace("M# #L# # # #Z", x, y, x + 600 * math.cos(from), y + 600 * math.sin(from), x + 600 * math.cos(to),
      y + 600 * math.sin(to))
  end)
  return area(0, 0, 512, 512, 0, "#7ADDF8 #35B8EE #1685D0") .. flat(rays, "#FFFFFF", 'opacity="0.16"') ..
    spot(x, y, 330, 330, "#FFFFFF", 0.9)
end

-- The water in front, with a lotus.
local function water(y)
  local edge = trace("M-20 #Q60 # 140 #T300 #T460 #T620 #", y, y - 24, y, y, y, y)
  return flat(edge .. "V540H-20Z", "#5FDCEA #2BA4DC #1674B8", "", fromAbove) .. line(edge, "#FFFFFF", 10)
end

local function rounded(inside)
  return cut("M112 0H400A112 112 0 0 1 512 112V400A112 112 0 0 1 400 512H112A112 112 0 0 1 0 400V112" ..
    "A112 112 0 0 1 112 0Z", inside)
end

local function whole()
  return background(250, 280) .. at(246, 476, duckling.draw(true), 1.2) .. water(436) ..
    at(420, 470, lilies.leafWithFlower(60), { 1, 0.52 })
end
local function close() return background(256, 300) .. at(250, 586, duckling.draw(true), 1.6) .. water(484) end

begin()
mark{ "full", w = 512, h = 512, whole() }
begin()
mark{ "round_192", w = 512, h = 512, scale = 192 / 512, rounded(whole()) }
begin()
mark{ "android_notification_large", w = 512, h = 512, scale = 256 / 512, rounded(whole()) }
begin()
mark{ "round_48", w = 512, h = 512, scale = 48 / 512, rounded(close()) }
