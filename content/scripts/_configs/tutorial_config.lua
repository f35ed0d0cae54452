-- The look of all tutorial steps: who speaks, and how the hand moves. Their texts are in
-- content/templates/tutorial.txt; the screens' scripts and first_steps.lua decide when a step appears and what it
-- points at. `this` is the tutorial.
import("Game", "Game")

local drag, tap = "drag_hand", "click_hand"
-- { speaker, hand }. `button`: a tap on the target completes the step. `isInfo`: there is nothing to do, the next touch
-- completes it. `talk`: the speaker stands at the lower edge of the screen, not beside a cell.
local steps = {
  merge_game_merge = { "rabbit", drag, talk = true },
  merge_game_complete_task = { "rabbit", tap, button = true, talk = true },
  merge_game_merge_again = { "bear", drag },
  merge_game_emitter = { "rabbit", tap },
  merge_game_energy = { "rabbit", talk = true, isInfo = true },
  merge_game_wish = { "panda", tap, talk = true, isInfo = true },
  merge_game_blocker = { "rabbit", drag },
  merge_game_web = { "rabbit", drag },
  merge_game_box = { "fox", tap },
  merge_game_stack = { "fox", tap, talk = true },
  merge_game_two_wishes = { "fox", tap, talk = true, isInfo = true },
  merge_game_currency = { "cat", tap },
  merge_game_go_to_garden = { "rabbit", tap, button = true, talk = true },
  merge_game_sell = { "mouse", tap, button = true, talk = true },
  merge_game_suitcase = { "fox", tap },
  merge_game_rest = { "koala", tap, talk = true, isInfo = true },
  merge_game_daily_tasks = { "mouse", tap, button = true, talk = true },
  main_screen_click_on_decor_action = { "rabbit", tap, button = true, talk = true },
  main_screen_restore = { "rabbit", drag, talk = true },
  main_screen_restored = { "bear", talk = true, isInfo = true },
  main_screen_click_on_play_button = { "rabbit", tap, button = true, talk = true },
  main_screen_finds = { "mouse", tap, button = true, talk = true },
  merge_miner_merge = { "bear", drag, talk = true },
  merge_miner_fog = { "bear", tap, talk = true, isInfo = true },
  merge_miner_dig = { "bear", tap },
  merge_miner_door = { "bear", drag },
  merge_miner_rest = { "bear", isInfo = true },
  merge_miner_tap_on_progress_panel = { "bear", tap, button = true, talk = true },
  boardgame_ms_roll = { "rabbit", tap, button = true, talk = true },
  boardgame_ms_double = { "rabbit", tap, button = true, talk = true },
}

-- The parents of the texts beside cells, by scene. Each scene also has a "speaker", the place at its lower edge.
local cells = { merge_game = "rectBlockers", merge_miner = "board" }

local function sceneOf(name)
  for _, scene in ipairs{ "merge_game", "main_screen", "merge_miner", "boardgame_ms" } do
    if name:sub(1, #scene) == scene then return scene end
  end
end

local shownTexts = {}  -- by name: a text is shown only once until the game is restarted

local function makeHand(scene, kind, handler)
  local hand = TutorialHand(handler)
  hand.TemplatePath, hand.SceneName = "effects/tutorial_hand", scene
  hand.AnimationType, hand.AnimationTime = kind, kind == tap and 0.5 or 0.9
  hand.TrackStartPosition = true
  hand.ApplySettingsLuaFuncName = "extern_PointHand"
  return hand
end

-- Moves a speaker at the lower edge above the targets if one of them is there too.
local function riseAbove(words, targets)
  local place = words.Scene:Find "speaker"
  local speakerTop = place.WorldPosition.y + place.Size.y / 2
  local highest, isCovered
  for _, target in each(targets) do
    local y = target.WorldPosition.y
    isCovered = isCovered or y - target.Size.y / 2 < speakerTop
    if not highest or y > highest.WorldPosition.y then highest = target end
  end
  if not isCovered then return end
  words.Targets:Add(highest)
  words.Position = Vector2(0, highest.Size.y / 2 + 280)
end

local function makeWords(name, scene, step, handler)
  local words = TutorialPopup(handler, this.Locale)
  words.TemplatePath = "effects/tutorial_" .. (step.talk and "talk_" or "popup_") .. step[1]
  words.SceneName, words.MessageId = scene, name
  words.Parent = step.talk and "speaker" or cells[scene]
  if not step.talk then words.SetupCellSettingsLuaFuncName = "extern_PlacePopup" end
  return words
end

function extern_Show(name, handler)
  local step, scene = steps[name], sceneOf(name)
  if not step then return nil end
  local parts, hand = this:CreateAnimationsList(2)
  if step[2] then
    hand = makeHand(scene, step[2], handler)
    if not hand:ApplySettings() then return nil end
    parts:Add(hand)
  end
  local words = not shownTexts[name] and makeWords(name, scene, step, handler)
  if words and words:ApplySettings() then
    if step.talk and hand then riseAbove(words, hand.Targets) end
    if not step.talk and hand then for _, target in each(hand.Targets) do words.Targets:Add(target) end end
    parts:Add(words)
  end
  if parts.Count == 0 then return nil end
  shownTexts[name] = true
  if step.button then return TutorialEntityButton(name, parts, this) end
  return step.isInfo and TutorialEntityPopup(name, parts) or TutorialEntityMergeGame(name, parts)
end
