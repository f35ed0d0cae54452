-- Fills that are used several times in the kit, from top to bottom.
local colors = {
  cream = "#FFFBF0 #FFEFCF",
  paper = "#FFFDF6 #FFF6E1",
  wood = "#F0B673 #D98F4C #B76C33",
}

-- The colours of a theme: its fill, edge and fold. `dark` is behind remaining times; the others belong to windows.
colors.themes = {
  blue = { fill = "#6FD3F7 #45B6E9 #2E9FDB", edge = "#1F7DB5", fold = "#145680", dark = "#17567F #2A7FB0" },
  coral = { fill = "#FF9A76 #F97F5A #F2653F", edge = "#C9431F", fold = "#8E2C11", dark = "#B93A18 #E8603C" },
  green = { fill = "#9BE15A #6CC93C #4BAE2E", edge = "#3C8F25", fold = "#28661A" },
  gold = { fill = "#FFE58A #FFCB4F #FFB02E", edge = "#C77A16", fold = "#95560C" },
  violet = { fill = "#CBA6F7 #AC7FEA #8E5BD8", edge = "#6C3FB5", fold = "#4A2A88", dark = "#53309A #7748C4",
    frame = "#C8A8F2 #9E79DC #7A54BD", light = "#EBDCFF", ground = "#EDE0FF #DCC6FB" },
  teal = { fill = "#83EAD6 #42C9B4 #1FA796", edge = "#13796E", fold = "#0B554E", dark = "#0E625A #1B8C80",
    frame = "#8FE3D2 #45B9A8 #218E80", light = "#D8FFF6", ground = "#DDF8F1 #BFEDE2" },
}

return colors
