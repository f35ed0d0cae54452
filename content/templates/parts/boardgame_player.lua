-- A player in the ranking of the picnic game: a card with rank, face, name and points. The player's own is golden.

-- A rosette for the first three ranks, otherwise a number on a disc
local function rank(place)
  local hasRosette = place and place <= 3
  return box{ "rankPanel", BoardGameLeaderboardItemUIRank{ imageNameTemplate = "contests:rank_{0}" }, left = -6, top = -8,
    w = 50, h = 58,
    picture{ "noPlaceBack", sprite = "step", size = 42, y = 6, hidden = hasRosette },
    picture{ "rankImage", fill = 0, hidden = not hasRosette, sample = hasRosette and "contests:rank_" .. place },
    each(3, function() return text{ "rankText", hidden = true } end),  -- rosettes include the number
    text{ "defText", on = "cream", size = 22, y = 7, sample = place and not hasRosette and tostring(place) } }
end

-- p: template name; in samples also rank, face, name, points
return function(p)
  local own = p.own
  return box{ p[1], BGLeaderboardItemUI{ raycastBlocker = "content" }, w = own and 164 or 144, h = own and 166 or 150,
    picture{ "content", sprite = own and "row_own" or "card_small", fill = 0, on = "cream",
      portrait{ guest = p[3], own = own, size = own and 82 or 72, top = 8 },
      text{ "playerNameText", size = own and 24 or 21, left = 10, right = 10, align = "center", fit = true,
        wrap = true, top = own and 90 or 80, h = own and 34 or 30, sample = p[4] },
      row{ bottom = own and 9 or 7, gap = 4, picture{ sprite = "common:boardgame_score_icon", size = own and 36 or 31 },
        text{ "scoreText", size = own and 30 or 26, sample = p[5] } },
      rank(p[2]) } }
end
