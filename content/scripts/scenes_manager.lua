-- How the game changes from one scene to another. `this` is the scenes manager.

import("Game", "Game")

-- So many scenes that may go stay in memory after the player has left them.
MaxScenesInMemory = 2

function extern_IsAutoDestroy(scene) return false end

-- The first scene comes out from under the loading screen.
function extern_IsFade(scene) return this.CurSceneName ~= "" end
function extern_GetFadeTime() return 0.2 end
function extern_GetFadeColor(scene) return Color(0.2, 0.33, 0.16, 1) end
