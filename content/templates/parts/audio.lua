-- Plays all sounds, music and ambience. Belongs to the scene that is never unloaded.
return box{ "audio", AudioHandler{}, SoundPlayer{}, MusicPlayer{}, AmbientPlayer{} }
