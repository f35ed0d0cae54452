-- Shows the tutorial steps of a screen, one at a time. The screen's script passes their list, in order:
--   { name, ends = "merge", leads = true, find = function() return { object }, cell end }
-- find    returns the objects that the hand points at and the cell beside which the text belongs; nil while the step
--         can't be shown. The step doesn't begin either while something covers an object that takes touches
-- ends    the action that completes the step; without it, a tap on the target does
-- leads   the steps after this one wait until it is completed
-- soon    may also appear in the middle of play, as steps with `leads` do
-- low     how far below the target's centre the hand points, so that it hides less
-- No step begins while `isBlocked` returns true. The speakers and the movement of the hand are in
-- _configs/tutorial_config.lua.
import("Game", "DeduzUrazod")

function FirstSteps(steps, isBlocked)
  local isThere, tutorial = Container.TryGet "Game.ITutorial"
  local shown, targets, cell
  local ended, frames, busy, played = 0, 0, 180, 0
  local self = {}

  -- Whether the step on the screen is out of date, since the player has done something else with its target
  local function isStale()
    local now = shown.find()
    if not now then return true end
    for _, target in ipairs(now) do if target == targets[1] then return false end end
    return #targets > 0
  end

  -- Returns whether a step was completed since the last call.
  local function forgetCompleted()
    local before = #steps
    for i = before, 1, -1 do
      if tutorial:IsCompleted(steps[i][1]) then table.remove(steps, i) end
    end
    return #steps < before
  end

  -- Shows the next step that fits. With `isPlaying`, only steps that may appear during play, or the current one again.
  function self.show(isPlaying)
    if not isThere or tutorial.IsActive or isBlocked and isBlocked() then return false end
    -- These windows would cover the text. While a sign is selected in the garden, they wait.
    local windows = Container.Get "DeduzUrazod.IWindowsManager"
    local isSignSelected = this.SceneName == "main_screen" and this.VMode == ViewMode.DecorAction
    for _, name in ipairs{ "WinPlayerLevelUp", "WinDecorLocationCompleted" } do
      if not isSignSelected and windows:IsWindowInQueue(name) then return false end
    end
    if forgetCompleted() then return false end
    for _, step in ipairs(steps) do
      targets = nil
      if step.leads or step.soon or step == shown or not isPlaying then targets, cell = step.find() end
      if targets then
        shown, played = step, 0
        tutorial:Show(step[1], function() end)
        -- Otherwise its target is out of reach, or it consists of text only, which was already shown.
        if tutorial.IsActive then return true end
      end
      if step.leads then return false end
    end
    return false
  end

  -- For screens that call it every frame. Checks several times a second while the player is active, otherwise once a
  -- second, and leaves a few seconds of play between two steps.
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

  local function finish(step)
    if tutorial:IsNameEqual(step[1]) then tutorial:Hide() else tutorial:SetCompleted(step[1]) end
    if step == shown then shown = nil end
  end

  -- Called when the player has done something. Completes the step that waits for it, and one that the player has
  -- ignored for 15 merges and emitter taps. A step with `leads` also counts as completed if the player did it before it
  -- was shown.
  function self.did(what)
    busy = 180
    if not isThere then return end
    if what == "merge" or what == "emitter" then played = played + 1 end
    local isIgnored = played > 15 and shown and not shown.leads and tutorial:IsNameEqual(shown[1])
    if shown and (shown.ends == what or isIgnored) then finish(shown) end
    for _, step in ipairs(steps) do
      if step.leads and not tutorial:IsCompleted(step[1]) then
        if step.ends ~= what then return end
        finish(step)
      end
    end
  end

  -- Place the hand and the text of the current step: the text `above` units over its cell, or below it if there is no
  -- room.
  function self.point(hand)
    for _, target in ipairs(targets) do hand.Targets:Add(target) end
    hand:SetPosition(0, 0, -(shown.low or 0))
  end
  function self.place(popup, above)
    if cell then popup:SetupCellSettings(cell, above or 14, 64) end
  end
  return self
end
