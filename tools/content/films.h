// Films in the game's own pictures. content/films/NAME.lua is a storyboard: for each moment it says which pictures lie
// where. NAME.srt.txt beside it holds the subtitles.
//
//     film{ "story", w = 576, h = 720, seconds = 15, rate = 24,
//       music = "music:theme", sounds = { { 3.5, "merge_game:merge_items3" } },
//       draw = function(t)
//         show("cottage:sky", 288, 100, 0.5)           -- the middle, in pixels from the upper left; pixels of a unit
//         show("title:boat", 288, 600, 0.5, 4, 0.8)    -- turned by so many degrees, and that opaque
//       end }
#pragma once
#include "tools/content/packs.h"

// Into the cache, where AddFilms() finds them: it takes as long as all sounds, and can be done beside them.
void EncodeFilms(const Workshop& workshop, const std::vector<PictureGroup>& groups,
                 const std::vector<std::vector<PictureFile>>& drawn);

// `drawn` are the files of each group. Sounds are there already.
void AddFilms(const Workshop& workshop, const std::vector<PictureGroup>& groups,
              const std::vector<std::vector<PictureFile>>& drawn, Packs& packs);
