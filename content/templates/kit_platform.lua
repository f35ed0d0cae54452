-- Translates a widget to the platform's components. `false` leaves a field at its default.

local function margins(pad)
  if type(pad) == "number" then pad = { pad, pad, pad, pad } end
  return { left = pad[1], top = pad[2], right = pad[3], bottom = pad[4] }
end

local function image(look)
  return TavroImage{
    sprite = look.sprite, color = look.tint, tiled = look.tile, keepsShape = look.keepsShape,
    takesPointer = look.clicks, fillKind = look.fillKind, fill = look.part,
  }
end

local function words(look)
  return Text{
    text = look.shown, key = look.key, group = look.group, size = look.size, weight = look.weight, color = look.color,
    top = look.top, bottom = look.bottom, outline = look.outline, thick = look.thick, align = look.align,
    valign = look.valign, wrap = look.wrap, fit = look.fit,
  }
end

-- Unless its parent sets its size, a row or column may fit its content.
local function arrangement(o)
  local look, isFree = o.arrange, not is_placed_by_parent(o)
  local class = look.class or look.kind:gsub("^%l", string.upper)
  return component(class){
    gap = look.gap, pad = margins(look.pad), align = look.align, reverse = look.reverse, cell = look.cell,
    columns = look.columns, fitsWidth = isFree and follows_content(o, true),
    fitsHeight = isFree and follows_content(o, false),
  }
end

-- Layout hints for the row or column that contains the object. Only objects that fit their content need to pass on a
-- size.
local function layoutHints(o)
  local set, grows = o.set, o.words or o.arrange
  local function share(part) return part == true and 1 or part end
  local width, height = grows and set.w, grows and set.h
  if not (set.wide or set.tall or set.free or width or height) then return nil end
  return LayoutItem{ wide = share(set.wide), tall = share(set.tall), free = set.free, width = width, height = height }
end

platform(function(o)
  return {
    o.image and image(o.image) or false,
    o.words and words(o.words) or false,
    o.arrange and arrangement(o) or false,
    o.clips and Skeleton{ clips = o.clips } or false,
    o.place and o.place ~= "grid" and layoutHints(o) or false,
  }
end)
