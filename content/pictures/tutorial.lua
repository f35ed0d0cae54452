-- Pictures of the tutorial that are neither in the kit nor among the people.
group{ "tutorial", quality = 92 }

-- Below the finger during a drag
mark{ "focus", 130, 130, glow(65, 65, 65, "#FFF3A6", 1) .. line(circle(65, 65, 42), "#FFFFFF", 11) ..
  line(circle(65, 65, 42), "#FF9A2E", 5.5) }
