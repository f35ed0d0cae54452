-- The main screen's own script; `this` is the screen. It decides where its ways lead, and counts what the player does
-- here, so that first steps and tips know what he can do already.
import("Game", "DeduzUrazod")
import("Game", "Game")

done = {}
local function count(what) done[what] = (done[what] or 0) + 1 end

function extern_OnClickPlay()
  count "play"
  Container.Get("DeduzUrazod.IScenesManager"):SwitchScene("merge_game")
end

function extern_OnViewModeChange(previous, mode) done.mode = mode end
function extern_CheckTutorial() count "check" end

-- A restored part is worth keeping safe, once the player pauses for a moment.
function extern_OnDecorStageCompleted()
  count "stage"
  Container.Get("Game.ICloudHelper"):ScheduleUploadProgress(20)
end
