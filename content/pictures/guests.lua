-- The heads of the guests, above their orders.
group{ "guests", single = true, quality = 92 }

for name, code in sorted{ rabbit = "1f430", bear = "1f43b", panda = "1f43c", fox = "1f98a", cat = "1f431",
  koala = "1f428", frog = "1f438", tiger = "1f42f", dog = "1f436", mouse = "1f42d", hamster = "1f439",
    lion = "1f981" } do
  mark{ name, 102, 102, emoji(code, 51, 51, 102) }
end
