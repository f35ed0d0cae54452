local purchase = include "parts/pass_purchase"

return purchase{ "WinGoldenPassPurchase", picture = "golden_pass_purchase_win:golden_ticket",
  energy = "Room for 30 more energy during the festival" }
