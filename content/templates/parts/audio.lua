-- All that plays sounds, music and ambience: one object of the scene that stays.
return box{ "audio", AudioHandler{}, SoundPlayer{}, MusicPlayer{}, AmbientPlayer{} }
