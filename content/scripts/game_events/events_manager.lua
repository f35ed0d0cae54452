-- Schedules live events. An event checks by itself whether it may begin (remote switch, level, pause). This script
-- spaces them out: something new every day, but never everything at once. `this` is the events manager.
import("Game", "System")
import("Game", "DeduzUrazod")
import("Game", "DeduzUrazod.GameEvents")
import("Game", "Game")
import("Game", "Game.GameEvents")

-- Large events last three days and begin two days apart, so each overlaps the next. Large and small ones begin on
-- different days. Harvest Days and tournaments have a schedule of their own.
local large = { event_golden_pass = true, event_merge_miner = true, event_boardgame = true }
local small = { event_rewards_marathon = true, event_ads_marathon = true }
local hoursBetweenLarge, hoursBetweenLargeOrSmall, hoursBetweenAny = 44, 20, 2
-- Begin beside other events. They are only found when another one may have begun already, and last two days, so players
-- who come once a day would never be invited.
local tournaments = { event_merge_tournament = true, event_endgame_tournament_b = true }

-- A time in the future counts as long ago: the clock has been set back since.
local function hoursSince(ticks)
  local hours = (TavroTime.UtcNow.Ticks - ticks) / 36000000000
  return hours >= 0 and hours or math.huge
end
local function hoursSinceLast(name)
  return DataAccess.GlobalValueIsExists(name) and hoursSince(DataAccess.GlobalValueGet(name)) or math.huge
end
local function isTime(event)
  local name = event.Name
  if event.Single and event.StartsNumber > 0 then return false end
  if event.IsCompletedLastTime and hoursSince(event.FinishTime.Ticks) * 3600 < event.CoolDown.TotalSeconds then
    return false
  end
  if not large[name] and not small[name] then return true end
  if hoursSinceLast "last_event" < hoursBetweenLargeOrSmall then return false end
  return small[name] or hoursSinceLast "last_large_event" >= hoursBetweenLarge
end

function extern_IsEventActive(event) return event.State ~= EventState.Inactive end
function extern_IsEventAvailable(event)
  return event.State == EventState.Inactive and event.IsAvailable and isTime(event)
end

-- The closing window of an event is shown before the next event begins.
local function isClosingWindowQueued()
  local windows = Container.Get "DeduzUrazod.IWindowsManager"
  for _, event in each(this.RegisteredGameEvents) do
    if windows:IsWindowInQueue(event.ClosingWindow) then return true end
  end
end

function extern_Update()
  -- The one that ended longest ago begins, or players who come rarely would always get the same events.
  local chosen, longest = nil, -1
  for _, event in each(this:GetAvailableEvents()) do
    if tournaments[event.Name] then
      this:ActivateEvent(event)
    elseif hoursSince(event.FinishTime.Ticks) > longest then
      chosen, longest = event, hoursSince(event.FinishTime.Ticks)
    end
  end
  if not chosen or isClosingWindowQueued() or hoursSinceLast "last_event" < hoursBetweenAny then return end
  DataAccess.GlobalValueSet("last_event", TavroTime.UtcNow.Ticks)
  if large[chosen.Name] then DataAccess.GlobalValueSet("last_large_event", TavroTime.UtcNow.Ticks) end
  this:ActivateEvent(chosen)
end

-- Each experience point also counts as a blossom of the golden pass.
local function giveBlossoms()
  local levels = Container.Get("Game.IPlayerGame").XpPointsHandler
  local known = levels.Score
  return function()
    local new = levels.Score - known
    known = levels.Score
    local pass = this:GetEvent "event_golden_pass"
    if new > 0 and pass and pass.State == EventState.Started then pass:AddKeys(new) end
  end
end

local function update() this:Update() end

-- The next event may have waited for this window. Players with a short visit would miss it if it waited any longer.
local function onWindowClosed(window)
  for _, event in each(this.RegisteredGameEvents) do
    if window and window.Name == event.ClosingWindow then return update() end
  end
end

function extern_OnInit()
  -- If all rewards are reached early, Harvest Days must not start again on the remaining days of the same week.
  local harvest = this:GetEvent "event_collect_rewards"
  if harvest then harvest.CoolDown = TimeSpan.FromSeconds(96 * 3600) end
  Container.Get("Game.IPlayerGame").OnCurrencyChanging:Add(giveBlossoms())
  Container.Get("DeduzUrazod.ISessionManager").OnNewSession:Add(update)
  Container.Get("DeduzUrazod.IWindowsManager").OnCloseWindowEvent:Add(onWindowClosed)
  -- For players who play for hours without a new session.
  EventScheduler.Instance:GetOrAddEvent("next_event", "", 3600, true).OnFinish:Add(update)
end
