-- What windows say by the moment, where one and the same sentence would be read again and again.
import("Game", "System")
import("Game", "DeduzUrazod")
import("Game", "Game")

local secondsPerEnergy = 120
local says = {}  -- by the window's name: what it does with a function that finds its texts

-- The first levels have words of their own, the later ones take turns.
function says.WinPlayerLevelUp(window, text)
  local level = tonumber(text("levelValue").Text)
  text("thanks").Text = window:GetString(level <= 12 and "LEVEL_" .. level or "LATER_" .. level % 6 + 1)
end

function says.WinDecorLocationCompleted(window, text)
  text("thanks").Text = window:GetString(Container.Get("Game.IDecorLocationsManager").CurrentLocation.ResId)
end

function says.WinBuyEnergy(window, text)
  local energy = Container.Get("Game.IPlayerGame").EnergyHandler
  local missing = energy.EnergyCap - energy.Energy
  if missing < 1 then return end
  local time = TimeTools.TimeToString(TimeSpan.FromSeconds(missing * secondsPerEnergy), TimeFormat.TextShort)
  text("hint").Text = StringFormat(window:GetString "BACK", time)
end

-- The beginning of the player's id is enough to read aloud; all of it is copied.
function says.WinSettings(window, text)
  local id = text "playerId"
  id.Text = id.Text:gsub("(%x%x%x%x%x%x%x%x)%-[%x%-]+", "%1")
end

-- An error that left here would restart the game, and a window that waits to be seen would do it again at each start.
Container.Get("DeduzUrazod.IWindowsManager").OnOpenWindowEvent:Add(function(window)
  local say = says[window.Name]
  if not say then return end
  local isSaid, problem = pcall(say, window, function(name) return window.Host:Find(name):Get("Game.Text") end)
  if not isSaid then printe(problem) end
end)
