-- The invitation to the Flower Show.
local join = include "parts/contest_join"

return join{ "WinMergeTournamentJoin", group = "merge_tournament_info_win", icon = "merge_tournament_icon",
  need = 'Everybody with <color=#0B7A6E>60</color> ICON may show a plant.',
    have = 'You have <color=#0B7A6E>24</color> ICON. Merge what guests wish for to get more.' }
