-- The three daily tasks: merges, orders, energy. A visit of five minutes completes at least one, and two visits
-- complete all: tests/game/first_hour.cpp checks that. The bonus for all three depends on the day of the week.
import("Game", "DeduzUrazod")
import("Game", "Game")
import("Game", "Game.GameTasks")

-- Returns what a kind of task counts (only for CurrencySpend), its target and its reward.
function extern_GetTaskSettings(kind)
  if kind == GameTaskType.Merges then return 60, { mg_items = { aa4 = 1 } } end
  if kind == GameTaskType.Tasks then return 4, { diamonds = 1 } end
  if kind == GameTaskType.CurrencySpend then return CurrencyType.Energy, 100, { mg_items = { ab4 = 1 } } end
end

-- The bonus for completing all three, from Monday to Sunday
local bonuses = {
  { diamonds = 2, mg_items = { bB1 = 1 } }, { diamonds = 2, mg_items = { ei1 = 1 } },
  { diamonds = 2, mg_items = { bB1 = 1 } }, { diamonds = 2, mg_items = { sA1 = 1, bA1 = 1 } },
  { diamonds = 2, mg_items = { bB1 = 1 } }, { diamonds = 2, mg_items = { ei1 = 1 } },
  { diamonds = 3, mg_items = { jA1 = 1, bA1 = 1 } },
}
local ticksPerHour = 36000000000

-- A day ends at four in the morning. The next one may begin up to a second early, since timers run for whole seconds.
function extern_GetBonusReward()
  local day = math.floor((TavroTime.Now.Ticks - 3.9 * ticksPerHour) / (24 * ticksPerHour))
  return bonuses[day % 7 + 1]
end
