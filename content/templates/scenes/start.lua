-- The first scene. It stays until the game restarts in place; all others are loaded beside it.
return box{ "start", Canvas{}, CoroutineStarter{}, GameMain{}, fill = 0,
  include "parts/audio" }
