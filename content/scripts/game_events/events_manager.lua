-- Which event begins when. Each event knows by itself whether it may: switch, level, pause. Here they are kept apart, so
-- that there is something new on each day and never everything at once. `this` is the events' registry.
import("Game", "DeduzUrazod")
import("Game", "DeduzUrazod.GameEvents")
import("Game", "Game")
import("Game", "Game.GameEvents")

-- Those of three days begin two days apart, so one goes on while the next begins. They and the small ones begin on
-- different days; the harvest and the tournaments have days of their own.
local large = { event_golden_pass = true, event_merge_miner = true, event_boardgame = true }
local small = { event_rewards_marathon = true, event_ads_marathon = true }
local hoursBetweenLarge, hoursBetweenThese, hoursBetweenAny = 44, 20, 2

-- What lies ahead, because the clock was set back since, counts as long ago.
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
  if hoursSinceLast "last_event" < hoursBetweenThese then return false end
  return small[name] or hoursSinceLast "last_large_event" >= hoursBetweenLarge
end

function extern_IsEventActive(event) return event.State ~= EventState.Inactive end
function extern_IsEventAvailable(event)
  return event.State == EventState.Inactive and event.IsAvailable and isTime(event)
end

-- What has just ended says goodbye first; the next event begins another time.
local farewells = { "WinGoldenPassFinished", "WinMergeMinerFinished", "WinCollectRewardsEventFinish", "WinBoardGameFinish",
  "WinMergeTournamentFinish", "WinEndgameTournamentFinish" }
local function isParting()
  local windows = Container.Get "DeduzUrazod.IWindowsManager"
  for _, name in ipairs(farewells) do if windows:IsWindowInQueue(name) then return true end end
end

function extern_Update()
  if isParting() then return end
  for _, event in each(this:GetAvailableEvents()) do
    if hoursSinceLast "last_event" < hoursBetweenAny then return end
    DataAccess.GlobalValueSet("last_event", TavroTime.UtcNow.Ticks)
    if large[event.Name] then DataAccess.GlobalValueSet("last_large_event", TavroTime.UtcNow.Ticks) end
    this:ActivateEvent(event)
  end
end

-- Each point of experience is a blossom of the pass.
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

-- Whatever fails in there costs an event, not the start of the game.
local function update() this:Update() end

function extern_OnInit()
  Container.Get("Game.IPlayerGame").OnCurrencyChanged:Add(giveBlossoms())
  Container.Get("DeduzUrazod.ISessionManager").OnNewSession:Add(update)
  -- Who plays for hours meets the next event, too.
  EventScheduler.Instance:GetOrAddEvent("next_event", "", 3600, true).OnFinish:Add(update)
end
