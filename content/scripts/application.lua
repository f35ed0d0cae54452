-- The game's own script: it runs once at each start, before the first scene.
dofile "time_texts.lua"
import("Game", "DeduzUrazod")

-- Whoever wants to know of a new session listens by now.
Container.Get("DeduzUrazod.ISessionManager"):SendPendingEvents()
