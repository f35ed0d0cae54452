-- The duckling that looks over the title of a window. Must be the first child of the window.
return function(isGreeting)
  return picture{ sprite = isGreeting and "messages:greeting" or "messages:listening", free = true, top = -284 }
end
