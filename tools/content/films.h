// Films made of the game's pictures. content/films/NAME.lua is a storyboard that places pictures for each point in
// time. NAME.srt.txt beside it contains the subtitles.
//
//     film{ "story", w = 576, h = 720, seconds = 15, rate = 24,
//       music = "music:theme", sounds = { { 3.5, "merge_game:merge_items3" } },
//       draw = function(t)
//         show("cottage:sky", 288, 100, 0.5)           -- centre in pixels from the upper left; pixels per canvas unit
//         show("title:boat", 288, 600, 0.5, 4, 0.8)    -- then rotation in degrees, opacity
//       end }
#pragma once
#include "tools/content/packs.h"

// Encodes all films into the cache, where AddFilms() finds them. Slow, so it can run in parallel to the sounds.
void EncodeFilms(const Workshop& workshop, const std::vector<PictureGroup>& groups,
                 const std::vector<std::vector<PictureFile>>& drawn);

// `drawn` contains the files of each picture group. Must be called after AddSounds().
void AddFilms(const Workshop& workshop, const std::vector<PictureGroup>& groups,
              const std::vector<std::vector<PictureFile>>& drawn, Packs& packs);
