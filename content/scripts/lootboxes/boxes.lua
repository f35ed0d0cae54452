-- All loot boxes. Each can be created by its name, or by its type from the script with its name.
import("Game", "Game")

boxes = {
  chest1_reward = { Type = LootBoxType.GiftReward, Reward = { energy = 20, mg_items = { bA1 = 1 } } },
  tournament_reward1 = { Type = LootBoxType.Reward1, Reward = { diamonds = 30, mg_items = { bB1 = 2, jA1 = 1 } } },
  tournament_reward2 = { Type = LootBoxType.Reward2, Reward = { diamonds = 20, mg_items = { bB1 = 1, sA1 = 1 } } },
  tournament_reward3 = { Type = LootBoxType.Reward3, Reward = { diamonds = 12, mg_items = { bB1 = 1 } } },
  tournament_reward4 = { Type = LootBoxType.Reward4, Reward = { diamonds = 5, mg_items = { bA1 = 1 } } },
  tournament_gift_reward = { Type = LootBoxType.GiftReward, Reward = { energy = 20, mg_items = { bA1 = 1 } } },
}
