-- Texts of windows that would become repetitive if they were always the same.
import("Game", "System")
import("Game", "DeduzUrazod")
import("Game", "Game")

local windows = Container.Get("DeduzUrazod.IWindowsManager")
local setTexts = {}  -- by window name: a function that receives the window and a lookup for its texts

-- Levels up to 42 have texts of their own. Then those of the levels from 13 on repeat.
function setTexts.WinPlayerLevelUp(window, text)
  local level = tonumber(text("levelValue").Text)
  text("thanks").Text = window:GetString(level <= 12 and "LEVEL_" .. level or "LATER_" .. (level - 13) % 30 + 1)
end

function setTexts.WinDecorLocationCompleted(window, text)
  text("thanks").Text = window:GetString(Container.Get("Game.IDecorLocationsManager").CurrentLocation.ResId)
end

function setTexts.WinBuyEnergy(window, text)
  local energy, hint = Container.Get("Game.IPlayerGame").EnergyHandler, text "hint"
  local function show()
    local missing = energy.EnergyCap - energy.Energy
    if missing < 1 then
      hint.Text = window:GetString "HINT"
      return
    end
    local timer = energy.EnergyTimer
    local seconds = (missing - 1) * timer.TotalSeconds + timer:GetTimeRemains().TotalSeconds
    local time = TimeTools.TimeToString(TimeSpan.FromSeconds(math.max(seconds, 1)), TimeFormat.TextShort)
    hint.Text = StringFormat(window:GetString "BACK", time)
  end
  show()
  -- Players often leave the game with this window open, and return when their energy is back. The timer's own event is
  -- raised each second, but not once all energy is back.
  local id, changes = window.Id, { energy.OnEnergyTimerChanged, energy.EnergyTimer.SubtimerEvent }
  local function update()
    local open = windows:GetWindow "WinBuyEnergy"
    if open and open.Id == id then return show() end
    for _, change in ipairs(changes) do change:Remove(update) end
  end
  for _, change in ipairs(changes) do change:Add(update) end
end

-- Gold only restores gardens.
function setTexts.WinDecorEarnCoins(window, text)
  if not Container.Get("Game.IDecorLocationsManager").AllDecorsCompletedFlag then return end
  text("titleText").Text = window:GetString "IN_BLOOM_TITLE"
  text("message").Text = window:GetString "IN_BLOOM_TEXT"
end

-- Shows only the first part of the player ID, which is short enough to read aloud. The copy button copies all of it.
function setTexts.WinSettings(window, text)
  local id = text "playerId"
  id.Text = id.Text:gsub("(%x%x%x%x%x%x%x%x)%-[%x%-]+", "%1")
end

windows.OnOpenWindowEvent:Add(function(window)
  local set = setTexts[window.Name]
  if set then set(window, function(name) return window.Host:Find(name):Get("Game.Text") end) end
end)
