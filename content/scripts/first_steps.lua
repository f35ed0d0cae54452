-- First steps on a screen, one at a time. The screen's script gives their list: { name, ends = ..., find = function }.
-- `find` answers the objects that the hand points at, and the cell beside which the words belong; nothing while it
-- isn't time. `ends` is what the player does to end the step; a step without it ends by a tap on what it points at.
-- `leads`: all that follow wait for it. `soon`: it comes also during play, as those that lead do. `low`: the hand
-- points so far below the middle, where it hides less. Who speaks and how the hand moves stands in
-- _configs/tutorial_config.lua. None begins while `isOtherHeard` is true.
import("Game", "DeduzUrazod")

function FirstSteps(steps, isOtherHeard)
  local isThere, tutorial = Container.TryGet "Game.ITutorial"
  local shown, targets, cell
  local ended, frames, busy, played = 0, 0, 180, 0
  local self = {}

  -- What is shown may mean nothing any more: the player has done something else with it.
  local function isStale()
    local now = shown.find()
    if not now then return true end
    for _, target in ipairs(now) do if target == targets[1] then return false end end
    return #targets > 0
  end

  -- Whether any were completed since the last time
  local function forgetCompleted()
    local before = #steps
    for i = before, 1, -1 do
      if tutorial:IsCompleted(steps[i][1]) then table.remove(steps, i) end
    end
    return #steps < before
  end

  -- `isPlaying`: the player has other things to do than to listen. The hand of a step in progress moves on anyway.
  function self.show(isPlaying)
    if not isThere or tutorial.IsActive or isOtherHeard and isOtherHeard() then return false end
    -- These windows would cover the words.
    local windows = Container.Get "DeduzUrazod.IWindowsManager"
    for _, name in ipairs{ "WinPlayerLevelUp", "WinDecorLocationCompleted" } do
      if windows:IsWindowInQueue(name) then return false end
    end
    if forgetCompleted() then return false end
    for _, step in ipairs(steps) do
      targets = nil
      if step.leads or step.soon or step == shown or not isPlaying then targets, cell = step.find() end
      if targets then
        shown, played = step, 0
        tutorial:Show(step[1], function() end)
        if tutorial.IsActive then return true end  -- else it has only words, and they were said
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

  local function finish(step)
    if tutorial:IsNameEqual(step[1]) then tutorial:Hide() else tutorial:SetCompleted(step[1]) end
    if step == shown then shown = nil end
  end

  -- The player has done this. It ends the step that asks for it, and one beside which play has gone on for a while. A
  -- step that leads counts as done also before it was asked for.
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

  -- The hand and the guest's words ask where they belong: the words so far `above` the cell, or below the hand.
  function self.point(hand)
    for _, target in ipairs(targets) do hand.Targets:Add(target) end
    hand:SetPosition(0, 0, -(shown.low or 0))
  end
  function self.place(popup, above)
    if cell then popup:SetupCellSettings(cell, above or 14, 64) end
  end
  return self
end
