-- Fills that are used in several gardens, from the lit side to the dark one.
return {
  wood = "#FFCB8F #D98F4C #A9612F",
  whiteWood = "#FFFFFF #F6E8CF #CDB085",
  bark = "#D9A06A #A8693D #6E3F26",
  oldWood = "#A08866 #7C674C",
  stone = "#FFFDF6 #F1E3CB #C9AE88",
  brass = "#FFF3B0 #FFC93C #C98A1E",

  door = "#5CC4EE #2E9FDB #1F7DB5",
  blue = "#8FDDF7 #45B6E9 #2789C2",
  gold = "#FFE79A #FFC94F #E89A1E",
  coral = "#FFA07A #F67C55 #D94F2C",       -- for parasols and awnings, alternating with cloth
  cloth = "#FFFFFF #FFF3DC #E6CDA2",

  earth = "#A9683C #84492A #5E3320",
  grass = "#B4E474 #7CC95B #4FA850",
  paleBlossom = "#FFFFFF #FFE3EC #F0A8C2",
}
