-- A video with subtitles.
return window{ "WinFilm", w = 690, title = "@TITLE", gap = 14, outside = true, pad = { 30, 70, 30, 30 },
  Subtitles{ player = "film", textOutput = "subtitles" },
  box{ "film", w = 624, h = 780, TheoraVideoPlayerUi{
    videoKey = "films:story", fitToTransform = true, preserveAspect = true, disableSound = false } },
  box{ w = 624, h = 82, text{ "subtitles", fill = 0, wrap = true, size = 30, sample = "Then somebody small looked in." } },
  button{ "btnOk", color = "cream", small = true, w = 200, text = "@SKIP" },
}
