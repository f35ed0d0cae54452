-- The duckling looks over the ribbon of a window. Place it first among what is inside.
return function(isGreeting)
  return picture{ sprite = isGreeting and "messages:greeting" or "messages:listening", free = true, top = -284 }
end
