-- The script of the picnic game's screen: its two tutorial steps. `this` is the screen.
import("Game", "DeduzUrazod")
dofile "/first_steps.lua"

-- Without enough tickets, the button would lead to the shop.
local function canRoll()
  local event = Container.Get "Game.GameEvents.IGameEventsManager":GetEvent "event_boardgame"
  return event and event.Tickets >= event.RollPrice
end
local function rollButton() return not this.HasAnimations and canRoll() and { this.Host:Find "btnRoll" } end
-- The "×2" lies on the fields while the next reward counts double.
local function isDouble() return this.Host:Find "boostIcon".IsActive end

local steps = FirstSteps{
  { "boardgame_ms_roll", leads = true, find = rollButton },
  { "boardgame_ms_double", find = function() return isDouble() and rollButton() end },
}

-- On the first visit a window asks for the player's name; the steps wait for it to close.
local isSeen = false
function extern_AfterFadeOut() isSeen = true end
function extern_OnUpdate() if isSeen and this.InFocus then steps.look() end end
function extern_PointHand(hand) steps.point(hand) end
