-- First steps on a screen, one at a time. The screen's script gives their list: { name, ends = ..., find = function }.
-- `find` answers the objects that the hand points at, and the cell beside which the words belong; nothing while it isn't
-- time. `ends` is what the player does to end the step; a step without it ends by a tap on what it points at. Who speaks
-- and how the hand moves stands in _configs/tutorial_config.lua.
import("Game", "DeduzUrazod")

function FirstSteps(steps)
  local isThere, tutorial = Container.TryGet "Game.ITutorial"
  local shown, targets, cell
  local self = {}

  -- Asked in every frame. Whoever `leads` is waited for by all that follow.
  function self.show()
    if not isThere or tutorial.IsActive then return false end
    for i, step in ipairs(steps) do
      if tutorial:IsCompleted(step[1]) then
        table.remove(steps, i)
        return false
      end
      targets, cell = step.find()
      if targets then
        shown = step
        tutorial:Show(step[1], function() end)
        return true
      end
      if step.leads then return false end
    end
    return false
  end

  function self.did(what)
    if isThere and shown and shown.ends == what and tutorial.IsActive then tutorial:Hide() end
  end

  -- The hand and the guest's words ask where they belong.
  function self.point(hand)
    for _, target in ipairs(targets) do hand.Targets:Add(target) end
  end
  function self.place(popup)
    if cell then popup:SetupCellSettings(cell, 14, 14) end
  end
  return self
end
