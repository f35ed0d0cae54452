-- The game's own script: it runs once at each start, before the first scene.
dofile "time_texts.lua"
