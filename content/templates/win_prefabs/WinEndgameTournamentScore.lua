-- The table of the Golden Sheaf.
local contest = include "parts/contest_table"

return contest{ "WinEndgameTournamentScore", group = "endgame_tournament_score_win", ground = "#A67A2E",
  falling = { "#FFC24A", "#F58A5E", "#E9A83C" }, icon = "icons:endgame_tournament_icon",
  rowClass = "ETLeaderboardItemUIChestReward", trophy = true, own = 2, rows = {
    { 1, "panda", "Noah Lindqvist", "2,315", 1, true }, { 2, "rabbit", "Gardener", "2,208", 2, true },
    { 3, "dog", "Priya Nair", "1,960", 3, true }, { 4, "cat", "Hugo Martin", "1,702", 4 },
    { 5, "frog", "Elena Petrova", "1,655", 4 }, { 6, "tiger", "Kofi Mensah", "1,490", 4 },
    { 7, "mouse", "Lucia Romero", "1,322", 4 }, { 8, "bear", "Anders Holm", "1,180", 4 },
    { 9, "fox", "Aylin Demir", "1,006", 4 }, { 10, "hamster", "Sam Walker", "911", 4 },
    { 11, "koala", "Nina Weber", "845", 5 }, { 12, "lion", "Ravi Patel", "790", 5 } } }
