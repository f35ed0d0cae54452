-- Numbers that the whole game is balanced by.

-- Slots of a new player's bag.
function extern_GetInitialInventoryCapacity() return 6 end
