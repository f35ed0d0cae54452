-- The first scene. It stays until the game restarts in place; all others are loaded beside it.
return box{ "start", Canvas{}, CoroutineStarter{}, InputManager{}, GameMain{ loadingScreen = "loading_start" }, fill = 0,
  include "parts/audio", include("parts/loading_next")(), include("parts/loading_start")(), include "parts/console" }
