-- The first scene. It stays until the game restarts in place; all others are loaded beside it.
return box{ "start", Canvas{}, CoroutineStarter{}, InputManager{}, GameMain{ loadingScreen = "loading_start" }, fill = 0,
  include "parts/audio", include("parts/loading_next")(), include("parts/loading_start")(),
  include "parts/console",
  -- It shows the scenes that are larger than the screen.
  box{ "cameras", CameraManager{ cameras = { "mainCamera" } }, box{ "mainCamera", Camera{}, CameraEffects{}, GrayscaleEffect{}, FlashlightEffect{} } },
  -- For those who make the game: see engine/application/device_overlays.h.
  box{ "overlays", Canvas{ sorted = true, order = 32000 }, FPSCounter{ text = "frameRate" },
    MemoryCounter{ text = "memoryUse" }, fill = 0,
    text{ "frameRate", on = "lawn", size = 20, left = 12, bottom = 4, hidden = true },
    text{ "memoryUse", on = "lawn", size = 20, left = 140, bottom = 4, hidden = true } } }
