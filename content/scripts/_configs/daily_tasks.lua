-- The tasks of each day: merges, wishes, energy. Two short visits are enough for all of them, and what they bring in the
-- end is another thing each day of the week.
import("Game", "DeduzUrazod")
import("Game", "Game")
import("Game", "Game.GameTasks")

-- The task's kind is asked for by name; what comes back is what it counts, how many, and its prize.
function extern_GetTaskSettings(kind)
  if kind == GameTaskType.Merges then return 120, { mg_items = { aa4 = 1 } } end
  if kind == GameTaskType.Tasks then return 6, { diamonds = 1 } end
  if kind == GameTaskType.CurrencySpend then return CurrencyType.Energy, 150, { mg_items = { ab4 = 1 } } end
end

-- For all three, from Monday to Sunday
local bonuses = {
  { diamonds = 2, mg_items = { bB1 = 1 } }, { diamonds = 2, mg_items = { ei1 = 1 } },
  { diamonds = 2, mg_items = { bB1 = 1 } }, { diamonds = 2, mg_items = { sA1 = 1, bA1 = 1 } },
  { diamonds = 2, mg_items = { bB1 = 1 } }, { diamonds = 2, mg_items = { ei1 = 1 } },
  { diamonds = 3, mg_items = { jA1 = 1, bA1 = 1 } },
}
local ticksPerHour = 36000000000

-- A day lasts until four in the night.
function extern_GetBonusReward()
  local day = math.floor((TavroTime.Now.Ticks - 4 * ticksPerHour) / (24 * ticksPerHour))
  return bonuses[day % 7 + 1]
end
