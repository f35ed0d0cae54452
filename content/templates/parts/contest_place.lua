-- A rank in a tournament: a rosette with its number for the first three, otherwise a number on a disc. Each rosette is
-- a child of the text that C++ shows for its rank, and covers it. Takes
--   size        { width, height }
--   rosette     function that returns the picture for rank i
--   disc, discSize, up   the picture for other ranks, its size and offset upwards
--   letters     font size
--   place       sample rank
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
