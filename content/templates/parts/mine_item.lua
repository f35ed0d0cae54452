-- What lies in a cell of the mine: its picture over a soft shadow. `mark` is one of those that it can get, as a player would
-- see it.
return function(name, sprite, mark)
  return box{ name, component "Game.MergeGames.MergeMiner.UiBoardItem"{ group = ".", taskMark = "taskMark",
      itemsMark = "itemsMark", timer = "timerPanel", itemFill = "itemFill" }, Group{}, size = 96,
    picture{ "ground", sprite = "ground", y = -38 },
    picture{ "icon", size = 84, y = 2, sample = sprite }, mark }
end
