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

  -- Passes
  { "Game.GameEvents.GoldenPassButton", base = "Game.GameEvents.GameEventButtonWithInfo" },
  { "Game.GameEvents.GoldenPassButtonBadge", "text secondBadgeName", base = "DeduzUrazod.Badge" },
  { "Game.GameEvents.GoldenPassIngameButton", "GoldenPassButtonBadge badge",
    base = "Game.GameEvents.GameEventButtonWithInfo" },
  { "Game.GameEvents.GoldenPassItem", "Object back1, Object back2, Group[] contentCanvasGroup, " ..
    "RewardsPanel[] rewardsPanel, Object[] checkMark, Button[] claimBtn, Button[] claimBtnExt, " ..
    "Object completePanel, Object incompletePanel, Text indexText, Text indexTextCompleted, Object lockIcon", base = "Game.Component" },
  { "Game.GameEvents.WinPass", "Text timerText, Object progressPanel, Slider progressSlider, Text progressText, " ..
    "Text indexText, Button btnInfo?, Button btnActivate, Object scLineInComplete, Object scLineComplete, " ..
    "ScrollView itemsScrollRect, Object itemsContent, GoldenPassItem itemPrefab", base = "DeduzUrazod.WindowAbstract" },
  { "Game.GameEvents.WinGoldenPass", base = "Game.GameEvents.WinPass" },
  { "Game.GameEvents.WinGoldenPassIntro", base = "Game.GameEvents.WinGameEventInfoAbstract" },
  { "Game.GameEvents.WinGoldenPassFinished", base = "Game.GameEvents.WinGameEventInfoAbstract" },
  { "Game.GameEvents.WinGoldenPassHelp", base = "DeduzUrazod.WindowAbstract" },
  { "Game.GameEvents.WinPassPurchase", "Text energyBonusText, Text btnOkCaption",
    base = "Game.GameEvents.WinGameEventInfoAbstract" },
  { "Game.GameEvents.WinGoldenPassPurchase", base = "Game.GameEvents.WinPassPurchase" },


  -- The mine
  { "Game.GameEvents.WinMergeMiner", base = "Game.GameEvents.WinPass" },
  { "Game.GameEvents.WinMergeMinerIntro", base = "Game.GameEvents.WinGameEventInfoAbstract" },
  { "Game.GameEvents.WinMergeMinerFinished", base = "Game.GameEvents.WinGameEventInfoAbstract" },
  { "Game.GameEvents.WinMergeMinerNoGoals", base = "Game.GameEvents.WinGameEventInfoAbstract" },
  { "Game.GameEvents.WinMergeMinerHelp", base = "DeduzUrazod.WindowAbstract" },
  { "Game.GameEvents.WinMergeMinerPurchase", base = "Game.GameEvents.WinPassPurchase" },
  { "Game.GameEvents.MergeMinerEventButton", base = "Game.GameEvents.GameEventButton" },
  { "Game.GameEvents.MergeMinerPanelButton", "Button button", base = "Game.Component" },
  -- What events give and sell
  { "Game.GameEvents.WinPiggyBank", "ImageSpinner spinner, Skeleton piggyImageAnim, Text infoText, Slider progressSlider, " ..
    "Object progressIcon1, Text limit1Text, Text limit2Text, Text curValueText, Text btnOkCaption",
    base = "DeduzUrazod.WindowAbstract" },
}
