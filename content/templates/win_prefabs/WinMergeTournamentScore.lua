-- The table of the Flower Show, and the gifts for points.
local contest = include "parts/contest_table"

return contest{ "WinMergeTournamentScore", group = "merge_tournament_score_win", ground = "#4A985C",
  falling = { "#FFC9DA", "#FFFFFF", "#FFE07A" }, icon = "icons:merge_tournament_icon",
  rowClass = "MTLeaderboardItemUIChestReward", gifts = true, pinned = { 14, "rabbit", "Gardener", "602", 5 }, rows = {
    { 1, "fox", "Amina Costa", "1,704", 1 }, { 2, "panda", "Jonas Berg", "1,590", 2 },
    { 3, "cat", "Mei Tanaka", "1,512", 3 }, { 4, "tiger", "Oluwaseun Adeyemi", "1,388", 4 },
    { 5, "frog", "Clara Novak", "1,290", 4 }, { 6, "hamster", "Luis Ortega", "1,146", 4 },
    { 7, "dog", "Mateo Silva", "1,098", 4 }, { 8, "mouse", "Ingrid Larsen", "934", 4 },
    { 9, "lion", "Sofia Rossi", "870", 4 }, { 10, "bear", "Tom Fischer", "826", 4 },
    { 11, "koala", "Yara Haddad", "741", 5 } } }
