-- How the game switches scenes. `this` is the scenes manager.

import("Game", "Game")

-- All scenes stay in memory after the player has left them.
function extern_IsAutoDestroy(scene) return false end

-- No fade for the first scene: the loading screen covers it.
function extern_IsFade(scene) return this.CurSceneName ~= nil end
function extern_GetFadeTime() return 0.2 end
function extern_GetFadeColor(scene) return Color(0.2, 0.33, 0.16, 1) end
