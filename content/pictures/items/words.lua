-- Drawing functions for items: emoji in other colours, and blocks.

-- Recolours a drawing with one fill, from its darkest to its lightest part. `low` and `high` are the brightness values,
-- from 0 to 1, that the ends of the fill replace.
local function dyed(fill, low, high, inside)
  local id, values = unused(), { {}, {}, {} }
  for i, color in ipairs(colorsOf(fill)) do
    for channel = 1, 3 do
      values[channel][i] = number(tonumber(color:sub(2 * channel, 2 * channel + 1), 16) / 255)
    end
  end
  local far = 1 / (high - low)
  local row = ("%.3f %.3f %.3f 0 %.3f "):format(0.3 * far, 0.59 * far, 0.11 * far, -low * far)
  return '<filter id="' .. id .. '" x="-5%" y="-5%" width="110%" height="110%" color-interpolation-filters="sRGB">' ..
    '<feColorMatrix values="' .. row:rep(3) .. '0 0 0 1 0"/><feComponentTransfer>' ..
    each({ "R", "G", "B" }, function(channel, i)
      return "<feFunc" .. channel .. ' type="table" tableValues="' .. table.concat(values[i], " ") .. '"/>'
    end) .. '</feComponentTransfer></filter><g filter="url(#' .. id .. ')">' .. inside .. "</g>"
end

-- A block with rounded corners in soft light
local function block(x, y, w, h, radius, fill, depth)
  local right, low = x + w, y + h
  return solid(trace("M# #H#Q# # # #V#Q# # # #H#Q# # # #V#Q# # # #Z", x + radius, y, right - radius, right, y, right,
    y + radius, low - radius, right, low, right - radius, low, x + radius, x, low, x, low - radius, y + radius, x, y,
    x + radius, y), fill, { depth = depth })
end

return {
  dyed = dyed,
  block = block,
  gold = "#7A3F08 #C96A0C #F2A024 #FFCB45 #FFF6BE",
  brass = "#FFF3B8 #FFCB4F #D98214",
  white = "#8E84AE #C9C0DC #EFEAF6 #FFFFFF",
  blue = "#1B4F9C #2B7FD6 #56B4F5 #A9E1FF",
}
