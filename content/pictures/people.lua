-- Guests who speak, 300 x 340 each. A head is 216, which is sharp on screens up to 900 pixels wide.
local people = require "pictures/people/people"

group{ "people", quality = 92 }

for _, name in ipairs{ "bear", "cat", "fox", "hamster", "koala", "mouse", "panda", "rabbit" } do
  begin()
  mark{ name, 300, 340, people.draw(name) }
end
