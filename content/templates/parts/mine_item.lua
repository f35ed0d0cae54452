-- What lies in a cell of the mine: its picture over a soft shadow. The mine makes its pictures as large as they are
-- to be seen and lays marks over them.
return function(name, sprite, more)
  return box{ name, component "Game.MergeGames.MergeMiner.UiBoardItem"{ group = "." }, Group{}, size = 96,
    picture{ "ground", sprite = "ground", y = -38 },
    picture{ "icon", size = 84, y = 2, sample = sprite }, more }
end
