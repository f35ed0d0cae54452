-- An item of an order, with a tick once the player has it.
return function(name, sprite, isThere)
  return slot{ name, UiTaskBoardItem{ taskBack = "." }, sprite = isThere and "slot_have" or "slot", sample = sprite,
    Pointer{}, picture{ "completed", sprite = "tick", right = -7, bottom = -7, hidden = true, sample = isThere or nil },
    tag{ "saleLabel", Pointer{}, color = "coral", size = 20, text = "@merge_game:SHOP", top = -26, hidden = true } }
end
