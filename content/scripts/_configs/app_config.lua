-- Numbers that the whole game is balanced by.
import("Game", "DeduzUrazod")
import("Game", "Game")

-- What a new player has.
new_player_settings = { energy = 150, diamonds = 20 }

AppConfig = {
  InitialDiamonds = 20,          -- also who begins anew
  EnergyPurchaseAmount = 100,
  EnergyPurchaseFreeCount = 1,   -- the first refill is a present
}

game_settings = {
  -- Energy comes back by itself up to here: at two minutes a point after five hours. A pass that was bought adds some.
  MaxEnergy = function()
    return 150 + (DataAccess.GlobalValueIsExists "gp_add_energy" and DataAccess.GlobalValueGet "gp_add_energy" or 0)
  end,
}

-- Slots of a new player's bag.
function extern_GetInitialInventoryCapacity() return 6 end

-- Experience from each level to the next. After the last one it goes on: ten more for each.
local levels = {
  10, 20, 35, 55, 75, 95, 120, 145, 170, 195, 220, 245, 270, 290, 310, 330, 345, 360, 375, 390,
  400, 410, 420, 430, 440, 450, 460, 470, 480,
}
local lastLevel = 500

function extern_FillPlayerLevels(list)
  for level = 1, lastLevel - 1 do list:Add(levels[level] or levels[#levels] + 10 * (level - #levels)) end
  return true
end

-- What reaching a level brings. After the last one, those of levels 21 to 30 come again in turn.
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
