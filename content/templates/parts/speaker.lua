-- The place at the lower edge of each screen where the tutorial explains something.
return box{ "speaker", OffTheEdge{}, w = 732, h = 498, bottom = 26 }
