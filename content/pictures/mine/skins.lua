-- The colours of the mine's six places. Rock: from the dark side to the lit one; all other fills: from the lit side.
--   foot     below a boulder; shade: shadows on the ground; light: light on objects; lamp: around lamps
--   bed      the ground of the board; cell: two alternating kinds, with `rim` above them
--   ground   from far to near
return {
  {
    name = "lamps", rock = "#352C62 #4D4381 #6F639F #9585B6 #C2A9BF #EBCDB9", foot = "#2B2250", shade = "#2A1B3E",
    light = "#FFE0B0", lamp = "#FFC560", bed = "#6B3F33 #7E4B38", rim = "#8B5638",
    cell = { "#F6D093 #FBDFAC", "#EDC07C #F3D096" }, ground = "#F3C08C #C98A6C #95607A #5E4473",
  },
  {
    name = "lake", rock = "#173A63 #24578A #3B7FB0 #66ABCD #A0D6E2 #DFF8F0", foot = "#123154", shade = "#0E2748",
    light = "#E8FFF6", lamp = "#BFFFF0", bed = "#35627F #437892", rim = "#3E7391",
    cell = { "#CDE9EE #E2F4F3", "#B5DBE6 #CDE8ED" }, ground = "#C9F2EC #7CC7D8 #3F8FB9 #235F92",
  },
  {
    name = "hollow", rock = "#24392F #365543 #54775A #7FA072 #B2C88C #E3EDB0", foot = "#1C3229", shade = "#152A22",
    light = "#F4FFC8", lamp = "#D6FF9C", bed = "#5C5634 #6B6440", rim = "#7A7442",
    cell = { "#EBE6B8 #F6F3D0", "#DAD8A2 #EAE7BC" }, ground = "#D9EFA0 #93C46F #5A9460 #336450",
  },
  {
    name = "bones", rock = "#7A3F2C #A05A3C #C87F52 #E6A872 #F8CF9A #FFEBC4", foot = "#6B3526", shade = "#5A2A1C",
    light = "#FFF6DC", lamp = "#FFF0B0", bed = "#A8683C #B97848", rim = "#A8703E",
    cell = { "#FBDDA6 #FFEBC2", "#F0CB8C #F8DBAA" }, ground = "#FFEBB8 #F5CD8C #DFA264 #B87347",
  },
  {
    name = "cove", rock = "#2F3E5C #465A7C #6A809E #94A9BC #C2CFD2 #F2EFD8", foot = "#25324C", shade = "#1C2840",
    light = "#FFF6DC", lamp = "#FFE9A0", bed = "#8F7448 #A08553", rim = "#9A7A46",
    cell = { "#F3DFAE #FBECC8", "#E6CE98 #F1DDB0" }, ground = "#FFF3CF #F6DEA4 #E2BC7C #B98D5C",
  },
  {
    name = "temple", rock = "#5A1F3C #81304A #AE4A55 #D87862 #F4AC7C #FFDDA4", foot = "#4A1832", shade = "#3E1230",
    light = "#FFEBB8", lamp = "#FFD75C", bed = "#8A4A1E #9E5A24", rim = "#A8651C",
    cell = { "#FFDF8E #FFEDB4", "#F9CC6A #FFE09A" }, ground = "#FFE6A6 #F6BC72 #DA8056 #9E4650",
  },
}
