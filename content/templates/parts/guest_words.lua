-- What a guest says, between orders and board. Disappears after a few seconds.
return box{ "guestWords", GuestWords{}, Group{}, w = 716, h = 128, y = 352, hidden = true,
  picture{ sprite = "speech", fill = 0 },
  picture{ "face", sprite = "guests:fox", size = 108, left = 16, top = 8 },
  text{ "words", left = 136, right = 26, top = 30, bottom = 12, align = "left", wrap = true, size = 28,
    sample = "Is it getting crowded? The bag keeps what you don’t need yet." },
  tag{ label = "name", left = 132, top = -16, size = 22, sample = "Finn" } }
