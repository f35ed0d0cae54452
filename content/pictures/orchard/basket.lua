-- A basket full of fruit
return function(x, y, size, fruit)
  return at(x, y, spot(-5, 3, 40, 10, "#3A4A14", 0.5, 0.2) ..
    each({ { -16, -34 }, { 4, -38 }, { 20, -32 }, { -6, -28 }, { 12, -26 } }, function(one, i)
      return emoji(fruit, one[1], one[2], 30, { turn = i * 17 - 50 })
    end) .. solid("M-33 -26H33L25 2Q0 8 -25 2Z", "#F3C48A #CF8F4E #96592A", { depth = 6 }) ..
    line("M-30 -16H30M-28 -7H28", "#96592A", 2.5, { opacity = 0.6 }) .. line("M-35 -26H35", "#FFD9A6", 7), size)
end
