-- A place in a contest: rosettes with their numbers for the first three, else a number on a disc. Each rosette hangs on
-- the text that the program switches on for its place, and covers it. Takes
--   size · rosette: what is shown for place i · disc, discSize, up: the picture for all others, how far above the middle
--   letters: the number's size · place: a sample
return function(p)
  local w, h = table.unpack(p.size)
  return box{ "rankPanel", LeaderboardItemUIRank{}, w = w, h = h,
    picture{ sprite = p.disc, size = p.discSize, y = p.up },
    text{ "defText", size = p.letters, on = p.on, w = w - 4, y = (p.up or 0) + 1, fit = true,
      sample = p.place and p.place > 3 and tostring(p.place) or "" },
    each(3, function(i)
      return text{ "rankText", size = 18, w = w, h = h, hidden = true, sample = p.place == i and tostring(i) or nil,
        p.rosette(i) }
    end) }
end
