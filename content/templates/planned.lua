-- Classes that screens name already and that the program doesn't have yet: full name, base, fields with their kinds
-- ("?": may stay empty). Templates are checked against them, but they are left out of what is built. Once the program
-- describes a class of that name, the line here means nothing any more and can go.
local window, board, orders = "DeduzUrazod.WindowAbstract", "Game.MergeGames.MergeGame.", "Game.Orders."

return {

  { "Game.ImageSpinner", "" },
  { "Game.LoadingScreenInitial", [[
    Object lsObject, Text lsCaption, Text lsInfoText, Text lsPercentage, Slider lsBar, ImageSpinner lsSpinner, Object
    canvasRt, Object backRt]] },
  { "Game.LoadingScreen", [[
    Object lsObject, Object lsFastObject, Image lsFastBackImage, ImageSpinner lsFastSpinner, Text lsCaption, Text
    lsInfoText, Text lsPercentage, Slider lsBar]] },

  { board .. "ActionButton", "Text caption, Text commonCaption, Text buttonCaption" },

  { orders .. "TaskBoard", "ItemsStack stack, NoTaskPanel noTaskPanel, TaskCell taskCellPrefab" },
  { orders .. "TaskCell", [[
    UiTaskBoardItem taskItemPrefab, Object taskItemsRoot, Object rewardsPanel, Object npcImage, Button btnComplete]] },
  { orders .. "UiTaskBoardItem", "Image iconImage, Image taskBack, Object completed, Object saleLabel" },
  { orders .. "TaskRewardObject", "Image iconImage, Text iconText, Row layoutGroup, LayoutItem layoutElement?" },
  { orders .. "ItemsStack", "Image iconImage, Button button, Object notifCounter" },
  { orders .. "NoTaskPanel", "Text captionText" },
}
