-- An item in a cell of the mine: its picture above a soft shadow. `mark` is one of its marks, as a sample.
return function(name, sprite, mark)
  return box{ name, component "Game.MergeGames.MergeMiner.UiBoardItem"{ group = ".", taskMark = "taskMark",
      itemsMark = "itemsMark", timer = "timerPanel", itemFill = "itemFill" }, Group{}, size = 96,
    picture{ "ground", sprite = "ground", y = -38 },
    picture{ "icon", size = 84, y = 2, sample = sprite }, mark }
end
