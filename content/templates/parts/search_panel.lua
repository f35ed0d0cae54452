-- Under a place in which things are hidden: six of them by name and shape, and what was picked up to be used.
-- Its samples are { picture, name }, some with `found` or a `count`.
local function task(one)
  local isFound = one.found
  return row{ "task", w = 188, h = 76, gap = 10, align = "left",
    picture{ "place", sprite = isFound and "slot_have" or "slot", size = 72,
      picture{ "icon", fill = 8, sample = one[1], tint = not isFound and "#3B2412A0" },
      isFound and picture{ sprite = "tick", size = 30, right = -6, bottom = -6 },
      one.count and badge{ "count", right = -8, top = -8, sample = one.count } },
    text{ "name", wide = true, align = "left", size = 24, fit = true, on = isFound and "soft" or "cream",
      sample = one[2] } }
end

local function tool(sprite)
  return picture{ "tool", sprite = "slot", size = 76, picture{ "icon", fill = 6, sample = sprite } }
end

return function(tasks, tools)
  return picture{ "searchPanel", sprite = "bar", w = 740, h = 190, bottom = 20, on = "cream", clicks = true,
    grid{ "tasks", left = 20, top = 15, w = 580, cell = { 188, 76 }, gap = { 8, 8 }, columns = 3,
      sample = each(tasks, task) },
    picture{ sprite = "inset", right = 12, top = 8, bottom = 8, w = 104,
      column{ "inventory", fill = 0, gap = 6, sample = each(tools, tool) } } }
end
