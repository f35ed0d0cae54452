-- First steps on a screen, one at a time. The screen's script gives their list: { name, ends = ..., find = function }.
-- `find` answers the objects that the hand points at, and the cell beside which the words belong; nothing while it isn't
-- time. `ends` is what the player does to end the step; a step without it ends by a tap on what it points at. `low`: the
-- hand points so far below the middle, where it hides less. Who speaks and how the hand moves stands in
-- _configs/tutorial_config.lua.
import("Game", "DeduzUrazod")

function FirstSteps(steps)
  local isThere, tutorial = Container.TryGet "Game.ITutorial"
  local shown, targets, cell
  local ended, frames, busy, ignored = 0, 0, 180, 0
  local self = {}

  -- What is shown may mean nothing any more: the player has done something else with it.
  local function isStale()
    local now = shown.find()
    if not now then return true end
    for _, target in ipairs(now) do if target == targets[1] then return false end end
    return #targets > 0
  end

  -- Whoever `leads` is waited for by all that follow. `isPlaying`: the player has other things to do than to listen.
  function self.show(isPlaying)
    if not isThere or tutorial.IsActive then return false end
    -- A window that waits would cover the words.
    if Container.Get "DeduzUrazod.IWindowsManager":IsWindowInQueue "WinPlayerLevelUp" then return false end
    for i, step in ipairs(steps) do
      if tutorial:IsCompleted(step[1]) then
        table.remove(steps, i)
        return false
      end
      targets = nil
      if step.leads or not isPlaying then targets, cell = step.find() end
      if targets then
        shown, ignored = step, 0
        tutorial:Show(step[1], function() end)
        return true
      end
      if step.leads then return false end
    end
    return false
  end

  -- For screens that ask in every frame: looks some times a second while the player does something, else once, and leaves
  -- a moment of play between two steps.
  function self.look()
    frames, busy = frames + 1, math.max(busy - 1, 0)
    if frames < (busy > 0 and 9 or 60) then return false end
    frames = 0
    if #steps == 0 or not isThere then return false end
    local now = TavroTime.UtcNow.Ticks / 10000000
    if not tutorial.IsActive then return self.show(math.abs(now - ended) < 5) end
    ended = now
    if shown and tutorial:IsNameEqual(shown[1]) and isStale() then tutorial:Close() end
    return false
  end

  -- Also when what was pointed at went with it. Who does by himself what leads needn't be told of it.
  function self.did(what)
    busy = 180
    local step = shown and shown.ends == what and shown or steps[1]
    -- Who goes on playing beside the hand has seen it.
    if what == "merge" or what == "emitter" then ignored = ignored + 1 end
    if ignored > 15 and shown and not shown.leads and tutorial:IsNameEqual(shown[1]) then tutorial:Hide() end
    if not isThere or not step or step.ends ~= what or step ~= shown and not step.leads then return end
    if tutorial:IsNameEqual(step[1]) then tutorial:Hide() else tutorial:SetCompleted(step[1]) end
    shown = nil
  end

  -- The hand and the guest's words ask where they belong.
  function self.point(hand)
    for _, target in ipairs(targets) do hand.Targets:Add(target) end
    hand:SetPosition(0, 0, -(shown.low or 0))
  end
  function self.place(popup)
    if cell then popup:SetupCellSettings(cell, 14, 14) end
  end
  return self
end
