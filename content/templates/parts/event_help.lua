-- The rules of an event in three pictures with a line each. Takes the window's name and, if it has one, its class. Its
-- texts are TITLE, STEP_1, STEP_2, STEP_3; `group` contains the pictures step_1 to step_3, 300 x 200.
return function(p)
  local name = p[1]
  local function own(key) return "@" .. name .. ":" .. key end
  return window{ name, class = p.class or "WindowAbstract", w = 732, color = p.color or "violet", title = own "TITLE", gap = 14,
    pad = { 34, 76, 34, 38 }, outside = true,
    each(3, function(i)
      local shown = picture{ sprite = p.group .. ":step_" .. i, step{ text = tostring(i), left = -14, top = -10 } }
      local words = text{ wide = true, wrap = true, size = 30, text = own("STEP_" .. i) }
      return row{ sprite = "row", wide = true, h = 226, gap = 22, pad = { 14, 0, 14, 0 },
        i == 2 and { words, shown } or { shown, words } }
    end),
    space{ h = 2 }, button{ "btnOk", large = true, text = "@events:GOOD" } }
end
