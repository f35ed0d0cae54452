-- The first scene. It remains until the game restarts in place; all others are loaded in addition.
return box{ "start", Canvas{}, CoroutineStarter{}, EventScheduler{}, InputManager{},
  GameMain{ loadingScreen = "loading_start" }, fill = 0,
  include "parts/audio", include("parts/loading_next")(), include("parts/loading_start")(),
  include "parts/console",
  -- The cameras for scenes larger than the screen, and for close-ups above them, which have layer 5 to themselves.
  box{ "cameras", CameraManager{ cameras = { "mainCamera", "_closeupCamera" } },
    box{ "mainCamera", Camera{ layers = ~(1 << 5) }, CameraEffects{}, GrayscaleEffect{}, FlashlightEffect{} },
    box{ "_closeupCamera", Camera{ layers = 1 << 5 }, x = 384, y = 768, hidden = true } },
  -- The layer of effects that scripts play in groups of their own.
  box{ "particles", Canvas{ sorted = true, order = 155 }, ParticlesManager{}, fill = 0 },
  -- For developers: see engine/application/device_overlays.h.
  box{ "overlays", Canvas{ sorted = true, order = 32000 }, FPSCounter{ text = "frameRate" },
    MemoryCounter{ text = "memoryUse" }, fill = 0,
    text{ "frameRate", on = "lawn", size = 20, left = 12, bottom = 4, hidden = true },
    text{ "memoryUse", on = "lawn", size = 20, left = 140, bottom = 4, hidden = true } } }
