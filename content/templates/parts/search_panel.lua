-- The panel below a hidden-object scene: six objects by name and silhouette, the collected tools beside them, and
-- finally everything that was found. Samples are { picture, name }, some with `found` or a `count`.
local function task(one)
  local isFound = one.found
  return row{ "tasks", SearchTask{ left = "leftText" }, h = 76, gap = 10, align = "left",
    picture{ "place", sprite = "slot", size = 72,
      picture{ "icon", fill = 8, tint = "#3B2412A0", sample = one[1] },
      picture{ "tick", sprite = "tick", size = 30, right = -6, bottom = -6, hidden = true, sample = isFound },
      badge{ "count", label = "leftText", right = -8, top = -8, hidden = true, sample = one.count } },
    text{ "caption", wide = true, align = "left", size = 24, fit = true, on = isFound and "soft" or "cream",
      sample = one[2] } }
end

local function tool(sprite)
  return press{ "tool", PanelInventoryItem{}, sprite = "slot", w = 76, h = 76,
    picture{ "icon", fill = 6, sample = sprite } }
end

return function(tasks, tools)
  local hasTools = #tools > 0
  local width = hasTools and 188 or 228
  return picture{ "searchPanel", UIPanel{}, OffTheEdge{},
    TaskPanel{ prefabs = hasTools and { "tool", "find" } or nil }, sprite = "bar", w = 740, h = 190, bottom = 20,
    on = "cream", clicks = true,
    grid{ "list", PanelContentBase{}, left = 20, top = 15, w = 8 + 3 * (width + 8), cell = { width, 76 },
      gap = { 8, 8 }, columns = 3, each(tasks, task) },
    hasTools and picture{ "inventory", PanelContentBase{ itemsRoot = "carried" }, sprite = "inset", right = 12, top = 8,
      bottom = 8, w = 104, picture{ sprite = "icons:bag", size = 56, tint = "#3B241230" },
      column{ "carried", fill = 0, gap = 0, sample = each(tools, tool) } },
    hasTools and grid{ "finds", PanelContentBase{}, left = 34, top = 15, w = 672, cell = { 76, 76 }, gap = { 43, 8 },
      columns = 6 },
    hasTools and template(tool()),
    hasTools and template(box{ "find", PanelImage{}, w = 76, h = 76, picture{ "icon", fill = 0 } }) }
end
