-- Sample data of a picnic game in progress, for previews only.
local sample = {}

local players = { { 1, "guests:fox", "Marlow", "1,310" }, { 2, "guests:panda", "Isolde", "1,285" },
  { 3, "guests:rabbit", "You", "1,240", own = true }, { 4, "guests:bear", "Teodor", "1,195" },
  { 5, "guests:koala", "Wilhelmina", "970" }, { 6, "guests:frog", "Ana", "860" } }

function sample.players(player)
  return each(players, function(one) return player{ "scoreItem", own = one.own, table.unpack(one) } end)
end

return sample
