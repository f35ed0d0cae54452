-- The pictures of all emitters, by level. Two of a kind merge into the next level.
local names = {}
for _, name in ipairs{ "plant", "nest", "tree", "bucket", "anchor", "teapot", "toolbox" } do
  for level = 1, 3 do names[#names + 1] = name .. "_" .. level end
end
return names
