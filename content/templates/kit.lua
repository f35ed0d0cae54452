-- The style of the game: the widgets that templates use. Small parts are in kit_parts.lua, moving ones in
-- kit_movement.lua, those for events, rewards and the shop in kit_events.lua. kit_platform.lua translates them to
-- platform components.
--
-- widget() takes a name, the parameters with their defaults, and a function that builds the widget from simpler ones.
-- `p` holds the parameters; p.inside the children, which are appended unless the function places them; p.on the
-- background. `sample` names the parameter that a sample text or picture replaces. Only `public` parts can be found by
-- name.

-- Text colours by background. "soft" is for less important lines on cream.
grounds{
  cream = { color = "#6B3E26" },
  soft = { color = "#76502F" },
  lawn = { color = "#FFFFFF", outline = "#6B3E26" },
  green = { color = "#FFFFFF", outline = "#2F7A1B" },
  coral = { color = "#FFFFFF", outline = "#A83315" },
  blue = { color = "#FFFFFF", outline = "#1F6FA8" },
  gold = { color = "#FFFFFF", outline = "#A8610F" },
  off = { color = "#FFFFFF", outline = "#8B7C66" },
  pill = { color = "#FFFFFF", outline = "#134766" },
  wood = { color = "#FFFFFF", outline = "#7A4A22" },
  violet = { color = "#FFFFFF", outline = "#53309A" },
  teal = { color = "#FFFFFF", outline = "#0B5F57" },
  night = { color = "#FFFFFF", outline = "#3B2412" },
}

local click = "preload:menu_click"

-- --- Invisible widgets

local function plain(p) return object{} end
widget("box", {}, plain)
widget("space", {}, plain)

-- --- Pictures and text

-- Pictures with fixed corners stretch, others keep their proportions. `part` is the visible fraction, from the side
-- given by `fillKind`.
widget("picture", {
  sprite = a.picture(), tint = a.color(), tile = false, clicks = false,
  fillKind = a.choice{ "none", "right", "up", "around" }, part = 1, sample = "sprite",
}, function(p)
  local size = p.sprite and picture_size(p.sprite)
  local stretches = size and size.left + size.right + size.top + size.bottom > 0
  return object{ image = {
    sprite = p.sprite, tint = p.tint, tile = p.tile, clicks = p.clicks, keepsShape = not stretches and not p.tile,
    fillKind = p.fillKind, part = p.part,
  } }
end)

-- Aligned with the edge to which it is anchored, otherwise centred.
widget("text", {
  text = a.words "", size = 26, color = a.color(), align = a.choice{ "auto", "left", "center", "right" },
  valign = a.choice{ "middle", "top", "bottom" }, wrap = false, fit = false, weight = 600, sample = "text",
}, function(p)
  local ground, align = ground(p.on), p.align
  if align == "auto" then
    align = "center"
    if p.left and not p.right then align = "left" end
    if p.right and not p.left then align = "right" end
  end
  return object{ words = {
    text = p.text, size = p.size, color = p.color or ground.color, outline = not p.color and ground.outline,
    align = align, valign = p.valign, wrap = p.wrap, fit = p.fit, weight = p.weight,
  } }
end)

-- --- Rows, columns, grids. `class` names a layout component that replaces the standard one.

local places = { "center", "top left", "top", "top right", "left", "right", "bottom left", "bottom", "bottom right" }

for _, kind in ipairs{ "row", "column" } do
  widget(kind, {
    gap = 12, pad = a.margins(0), align = a.choice(places), reverse = false, class = a.string(), sprite = a.picture(),
    clicks = false,
  }, function(p)
    return object{ image = p.sprite and { sprite = p.sprite, clicks = p.clicks }, arrange = {
      kind = kind, gap = p.gap, pad = p.pad, align = p.align, reverse = p.reverse, class = p.class,
    } }
  end)
end

widget("grid", {
  cell = a.pair{ 96, 96 }, gap = a.pair{ 4, 4 }, columns = 4, pad = a.margins(0),
  align = a.choice(places, "top left"), sprite = a.picture(), class = a.string(),
}, function(p)
  return object{ image = p.sprite and { sprite = p.sprite }, arrange = {
    kind = "grid", cell = p.cell, gap = p.gap, columns = p.columns, pad = p.pad, align = p.align, class = p.class,
  } }
end)

widget("card", {
  sprite = a.picture "card", pad = a.margins{ 22, 20, 22, 20 }, gap = 12, align = a.choice(places),
}, function(p)
  return column{ sprite = p.sprite, pad = p.pad, gap = p.gap, align = p.align, p.inside }
end)

-- A scrollable list. Its content is clipped at the edges, or fades out there with `soft`. With `open` it isn't clipped,
-- and remains visible up to the edges of the screen.
widget("scroll", {
  gap = 12, pad = a.margins(0), sideways = false, soft = false, open = false, name = "content", class = a.string(),
}, function(p)
  local list, align = column, "top"
  if p.sideways then list, align = row, "left" end
  local fade = p.soft and 14 or 0
  return box{ Pointer{}, not p.open and Clip{ softness = p.sideways and { fade, 0 } or { 0, fade } },
    ScrollView{ content = p.name, horizontal = p.sideways },
    list{ p.name, public = true, gap = p.gap, pad = p.pad, align = align, class = p.class,
      left = 0, top = 0, right = not p.sideways and 0, bottom = p.sideways and 0, p.inside } }
end)

-- --- Buttons. They shrink while pressed, make a sound, and turn grey when disabled.

-- The smallest hit area that a finger reliably finds: 44 points on a phone, whose width of 768 units is 384 points.
local fingertip = 88

-- Enlarges the hit area of small controls.
local function reach(p)
  local picture = picture_size(p.sprite)
  local size = math.min(p.w or picture and picture.w or fingertip, p.h or picture and picture.h or fingertip)
  return size < fingertip and box{ Pointer{}, fill = math.floor((size - fingertip) / 2) }
end

widget("press", { sprite = a.picture "close", off = a.picture(), icon = a.picture(), inset = 8 }, function(p)
  return picture{ sprite = p.sprite, clicks = true, TavroButton{ soundClick = click, disabledSprite = p.off }, reach(p),
    p.icon and picture{ "icon", public = true, sprite = p.icon, fill = p.inset } }
end)

-- Whether the label is alone in its button. It may then use the full width and shrinks if it is too long, as prices may
-- be.
local function areAlone(p)
  local isAlone = not p.icon
  for _, one in ipairs(p.inside) do isAlone = isAlone and one.set.free end
  return isAlone
end

-- Children follow the label; `free` ones, such as a badge, place themselves. `large` is for the main button of a
-- window.
widget("button", {
  text = a.words "", color = a.choice{ "green", "blue", "coral", "gold", "cream", "off" }, icon = a.picture(),
  small = false, large = false, label = "label", iconName = "icon", size = a.number(), sample = "text",
}, function(p)
  local look = { kind = "", w = 230, h = 72, icon = 44, letters = 32 }
  if p.large then look.w, look.letters = 320, 36 end
  if p.small then look = { kind = "_small", w = 130, h = 44, icon = 30, letters = 24 } end
  local beyond = math.floor(((p.h or look.h) - fingertip) / 2)
  return row{ sprite = "btn_" .. p.color .. look.kind, on = p.color, w = look.w, h = look.h, gap = 8,
    pad = { 14, 0, 14, 4 }, clicks = true,
    TavroTextButton{ soundClick = click, disabledSprite = "kit:btn_off" .. look.kind, disabledOutline = "#8B7C66",
      label = p.label },
    beyond < 0 and box{ Pointer{}, free = true, left = 0, right = 0, top = beyond, bottom = beyond },
    p.icon and picture{ p.iconName, public = true, sprite = p.icon, size = look.icon },
    text{ p.label, public = true, text = p.text, size = p.size or look.letters, fit = true, wide = areAlone(p) },
    p.inside }
end)

-- One of several tabs.
widget("tab", { text = a.words "", icon = a.picture(), shown = false, sample = "text" }, function(p)
  return row{ sprite = p.shown and "tab_on" or "tab", on = "cream", h = p.shown and 68 or 60, gap = 6,
    pad = { 14, 0, 16, 2 }, clicks = true, Button{ soundClick = click },
    p.icon and picture{ sprite = p.icon, size = 38 }, text{ "label", public = true, text = p.text, size = 25 } }
end)

-- --- Controls

-- The Slider component moves fill and knob to `value`. If the width is known, they already start there.
widget("slider", { value = 0, knob = true, sample = "value" }, function(p)
  local knob = p.knob and 48 or 0
  local room = math.max(0, (p.w or 0) - knob) * p.value
  local fill = p.knob and room + knob / 2 - 3 or room - 6
  return picture{ sprite = "track", h = 26, clicks = p.knob,
    Slider{ value = p.value, fill = "fill", knob = p.knob and "knob" },
    picture{ "fill", sprite = "fill", left = 3, top = 3, bottom = 3, w = math.max(22, fill) },
    p.knob and picture{ "knob", sprite = "knob", left = room } }
end)

widget("toggle", { value = false, sample = "value" }, function(p)
  return picture{ sprite = "toggle_off", clicks = true,
    Toggle{ on = p.value, shown = "on", knob = "knob", soundClick = click }, reach{ sprite = "toggle_off" },
    picture{ "on", sprite = "toggle_on", fill = 0, hidden = not p.value },
    picture{ "knob", sprite = "toggle_knob", x = p.value and 24 or -24 } }
end)

widget("field", { hint = a.words "", limit = 0, sample = "hint" }, function(p)
  return picture{ sprite = "field", w = 420, h = 68, clicks = true, Clip{ softness = { 20, 0 } },
    TextInput{ text = "text", hint = "hint", limit = p.limit },
    text{ "hint", text = p.hint, on = "soft", size = 30, left = 22, right = 22, align = "left" },
    text{ "text", size = 30, left = 22, right = 22, align = "left" } }
end)

-- --- Windows

-- The colour shows the kind of window: blue standard, violet seasonal events, teal tournaments, gold gifts.
local windowColors = a.choice{ "blue", "violet", "teal", "gold" }

-- A banner with folded ends.
widget("ribbon", {
  text = a.words "", size = 38, color = windowColors, label = "titleText", sample = "text",
}, function(p)
  return picture{ sprite = p.color == "blue" and "ribbon" or "ribbon_" .. p.color, on = p.color, h = 92,
    text{ p.label, public = true, text = p.text, size = p.size, left = 46, right = 46, y = 6, fit = true } }
end)

-- As high as its content. Its component is the class with the same name, or `class`; a window without code of its own
-- has `class = "WindowAbstract"`. `outside`: a tap next to the window closes it. `info`: adds an info button.
widget("window", {
  title = a.words(), close = true, info = false, outside = false, class = a.string(), gap = 24,
  pad = a.margins{ 38, 74, 38, 42 }, color = windowColors, sample = "title",
}, function(p)
  local width = p.w or 600
  local isOwn = p.color == "violet" or p.color == "teal"  -- the others have the wooden frame
  return column{ sprite = isOwn and "window_" .. p.color or "window", w = width, pad = p.pad, on = "cream",
    clicks = true, component(p.class or p.name){ closesOutside = p.outside }, Group{}, WindowScaleAnimation{},
    column{ "column", wide = true, gap = p.gap, p.inside },
    p.title and ribbon{ "ribbon", text = p.title, color = p.color, free = true, top = -34, w = width - 130 },
    p.info and press{ "btnInfo", public = true, sprite = "info", w = 52, h = 52, free = true, top = -10, left = -10 },
    p.close and press{ "btnClose", public = true, sprite = "close", free = true, top = -14, right = -14 } }
end)

-- A screen of the game, or a layer above all screens. Its behaviour is in a class derived from LocationScene. With
-- `camera`, it is seen through a camera, and has canvases of its own.
widget("scene", { camera = false }, function(p)
  return box{ fill = 0, not p.camera and Canvas{}, ScenesManagerHelperBegin{}, SceneResLoader{ _groupName = p.name }, LocationScene{},
    ScenesManagerHelperEnd{} }
end)
