-- Sets the format of durations in the player's language.
import("Game", "DeduzUrazod")
import("Game", "Game")
local function Text(key) return LocaleManager.Instance:GetString("common", key) end
TimeTools.Initialize(Text "TIME_HH_MM_SS", Text "TIME_MM_SS", TimeFormatLocStrings.CreateList("common"))
