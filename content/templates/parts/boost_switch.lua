-- The switch for energy and items per tap. The energy bolt covers its upper part.
return function(p)
  local ground = p[1] and press or picture  -- without a name it can't be pressed
  p.sprite = "btn_energy_x1_normal"
  p[#p + 1] = text{ on = "cream", size = 23, bottom = 4, text = "@common:ENERGY_BOOST_1" }
  p[#p + 1] = picture{ "boosted", sprite = "btn_energy_x2_normal", fill = 0, hidden = not p.boosted,
    text{ on = "violet", size = 23, bottom = 4, text = "@common:ENERGY_BOOST_2" } }
  p[#p + 1] = p.bolt and picture{ sprite = p.bolt, size = 56, top = 1 }
  p.boosted, p.bolt = nil, nil
  return ground(p)
end
