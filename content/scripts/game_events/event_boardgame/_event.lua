-- The Picnic Game: a ring of 24 fields. Each tap on an emitter of the merge board brings a ticket.
import("Game", "Game")
import("Game", "Game.GameEvents")

Settings = { Tickets = 240, RollPrice = 30 }

TilePoints = { points_1 = 10, points_2 = 20, points_3 = 30, points_4 = 50 }
TileRewards = {
  gold = { gold = 10 }, energy = { energy = 5 }, diamonds = { diamonds = 1 },
  flower = { mg_items = { aa4 = 1 } }, parcel = { mg_items = { bA1 = 1 } }, gift = { mg_items = { bB1 = 1 } },
}
-- How many fields have each number of points: the scores of the bots are calculated from it.
FieldInfo = { TotalCells = 24, PointsCells = { [10] = 5, [20] = 4, [30] = 3, [50] = 1 } }

-- { amount, rolls }: the die is steered so that the player gets about this amount in so many rolls. Rewards that aren't
-- listed are left to chance.
Weights = {
  [CurrencyType.Gold] = { 10, 24 }, [CurrencyType.Energy] = { 5, 24 }, [CurrencyType.Diamonds] = { 1, 28 },
  [BonusType.FreeRoll] = { 1, 10 }, [BonusType.RewardBoost] = { 1, 8 },
  flower = { 1, 26 }, parcel = { 1, 28 }, gift = { 1, 36 },
}

RankRewards = {
  { { 1, 1 }, { diamonds = 15, energy = 20, mg_items = { jA1 = 1 } } },
  { { 2, 2 }, { diamonds = 10, energy = 15, mg_items = { sA1 = 1 } } },
  { { 3, 3 }, { diamonds = 8, energy = 15, mg_items = { sA1 = 1 } } },
  { { 4, 10 }, { diamonds = 4, energy = 10, mg_items = { bA1 = 1 } } },
  { { 11, 20 }, { diamonds = 1, energy = 5 } },
}

OfferSettings = { Rolls = 600, SKU = "dice_tickets.1_99", Reward = { diamonds = 40, energy = 50 } }
