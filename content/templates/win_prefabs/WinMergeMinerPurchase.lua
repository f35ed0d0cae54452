local purchase = include "parts/pass_purchase"

return purchase{ "WinMergeMinerPurchase", picture = "merge_miner_purchase_win:golden_helmet",
  icon = "icons:event_energy_icon", energy = "Room for 30 more sparks in this mine" }
