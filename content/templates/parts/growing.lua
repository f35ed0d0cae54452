-- What gives items, by picture and level. Two of a kind make the next one.
local names = {}
for _, name in ipairs{ "plant", "nest", "tree", "bucket", "anchor", "teapot", "toolbox" } do
  for level = 1, 3 do names[#names + 1] = name .. "_" .. level end
end
return names
