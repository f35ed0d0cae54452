-- The frame for scenery in a window: 664 wide, with rounded corners and a light border. `draw` starts at its corner.
local scene = { w = 664 }

function scene.mark(name, h, draw)
  begin()
  local frame = trace("M24 0H640A24 24 0 0 1 664 24V#A24 24 0 0 1 640 #H24A24 24 0 0 1 0 #V24A24 24 0 0 1 24 0Z",
    h - 24, h, h - 24)
  mark{ name, w = scene.w, h = h, scale = 1.6, cut(frame, draw()) ..
    edge(0, 0, scene.w, h, 24, "#FFFFFF", 3, { opacity = 0.55 }) }
end

-- Waves of ground: { edge, fill } each, from back to front. Each wave has a light edge and shades the one behind it.
function scene.waves(list, light, dark)
  return each(list, function(wave)
    local form = smooth(wave[1]) .. "L720 460L-60 460Z"
    return blur(8, behind(form, dark or "#2F8A4A", -4, -8), 0.3) .. flat(form, wave[2], "", fromAbove) ..
      cut(form, blur(4, line(smooth(wave[1]), light or "#EAF9A8", 10), 0.75))
  end)
end

return scene
