-- First steps have most of their pictures in the kit and among the people.
group{ "tutorial", quality = 92 }

-- Under the finger while something is dragged
mark{ "focus", 130, 130, glow(65, 65, 65, "#FFF3A6", 1) .. line(circle(65, 65, 42), "#FFFFFF", 11) ..
  line(circle(65, 65, 42), "#FF9A2E", 5.5) }
