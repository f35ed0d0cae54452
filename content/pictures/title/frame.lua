-- Returns the path of a rectangle w x h with rounded corners, for clipping.
return function(w, h, r)
  return trace("M# 0H#A# # 0 0 1 # #V#A# # 0 0 1 # #H#A# # 0 0 1 0 #V#A# # 0 0 1 # 0Z", r, w - r, r, r, w, r, h - r, r, r, w - r,
    h, r, r, r, h - r, r, r, r, r)
end
