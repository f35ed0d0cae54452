-- Classes that screens name already and that the program doesn't have yet: full name, base, fields with their kinds
-- ("?": may stay empty). Templates are checked against them, but they are left out of what is built. Once the program
-- describes a class of that name, the line here means nothing any more and can go.
return {
  -- Events: ways in, windows that tell
  { "Game.GameEvents.GameEventCurrencyIcon", "Image image", base = "Game.Component" },

  -- What stands on the ribbon of wishes
  { "Game.MergeGames.MergeGame.PiggyBankPanel", "Object diamondIcon, Slider progressSlider, Text progressText",
    base = "Game.Component" },

  -- First steps
  { "Game.TutorialHandView", "Object focus, Object hand, Group canvasGroup", base = "Game.Component" },
  { "Game.TutorialPopupView", "Group canvasGroup, Text message", base = "Game.Component" },

  -- The mine
  { "Game.GameEvents.MergeMinerEventButton", base = "Game.GameEvents.GameEventButton" },
  { "Game.GameEvents.MergeMinerPanelButton", "Button button", base = "Game.Component" },
}
