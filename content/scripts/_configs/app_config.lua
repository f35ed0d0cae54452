-- Balance values of the whole game.
import("Game", "DeduzUrazod")
import("Game", "Game")

-- Balances of a new player.
new_player_settings = { energy = 150, diamonds = 20 }

AppConfig = {
  FirstScene = "merge_game",     -- the scene in which the game opens
  InitialDiamonds = 20,          -- also after the player has reset the game
  EnergyPurchaseAmount = 100,
  EnergyPurchaseFreeCount = 1,   -- the first refill is free
}

game_settings = {
  -- Energy regenerates up to this limit: one point in two minutes, so five hours from zero. A purchased pass raises it.
  MaxEnergy = function()
    return 150 + (DataAccess.GlobalValueIsExists "gp_add_energy" and DataAccess.GlobalValueGet "gp_add_energy" or 0)
  end,
}

-- Inventory slots of a new player.
function extern_GetInitialInventoryCapacity() return 6 end

-- Experience points from each level to the next. Past the end of the list, each level costs 10 more than the last.
local levels = {
  10, 20, 35, 55, 75, 95, 120, 145, 170, 195, 220, 245, 270, 290, 310, 330, 345, 360, 375, 390,
  400, 410, 420, 430, 440, 450, 460, 470, 480,
}
local lastLevel = 500

function extern_FillPlayerLevels(list)
  for level = 1, lastLevel - 1 do list:Add(levels[level] or levels[#levels] + 10 * (level - #levels)) end
  return true
end

-- Rewards by the level reached. After level 30, those of levels 21 to 30 repeat.
local rewards = {
  [2] = { energy = 10, mg_items = { bA1 = 1 } },
  [3] = { energy = 10, diamonds = 2 },
  [4] = { energy = 15, mg_items = { bA1 = 1 } },
  [5] = { energy = 15, diamonds = 5 },
  [6] = { energy = 15, mg_items = { cE2 = 1 } },
  [7] = { energy = 15, diamonds = 2 },
  [8] = { energy = 15, mg_items = { bA1 = 1 } },
  [9] = { energy = 15, diamonds = 2 },
  [10] = { energy = 20, diamonds = 10, mg_items = { bB1 = 1 } },
  [11] = { energy = 20, mg_items = { ei1 = 1 } },
  [12] = { energy = 20, diamonds = 3 },
  [13] = { energy = 20, mg_items = { bB1 = 1 } },
  [14] = { energy = 20, diamonds = 3, mg_items = { sA1 = 1 } },
  [15] = { energy = 20, diamonds = 10, mg_items = { bB1 = 1, jA1 = 1 } },
  [16] = { energy = 20, mg_items = { ei1 = 1 } },
  [17] = { energy = 20, diamonds = 3 },
  [18] = { energy = 20, mg_items = { bB1 = 1 } },
  [19] = { energy = 20, diamonds = 3, mg_items = { sA1 = 1 } },
  [20] = { energy = 25, diamonds = 10, mg_items = { bB1 = 1, jA1 = 1 } },
  [21] = { energy = 25, mg_items = { ei1 = 1 } },
  [22] = { energy = 25, diamonds = 3 },
  [23] = { energy = 25, mg_items = { bB1 = 1 } },
  [24] = { energy = 25, diamonds = 3, mg_items = { sA1 = 1 } },
  [25] = { energy = 25, diamonds = 10, mg_items = { bB1 = 1, jA1 = 1 } },
  [26] = { energy = 25, mg_items = { ei1 = 1 } },
  [27] = { energy = 25, diamonds = 3 },
  [28] = { energy = 25, mg_items = { bB1 = 1 } },
  [29] = { energy = 25, diamonds = 3, mg_items = { sA1 = 1 } },
  [30] = { energy = 25, diamonds = 10, mg_items = { bB1 = 1, jA1 = 1 } },
}

function extern_GetPlayerReward(level)
  local reward = rewards[level > 30 and 21 + (level - 21) % 10 or level]
  return reward and Reward(reward, "level_up")
end
