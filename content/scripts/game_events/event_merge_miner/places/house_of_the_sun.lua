-- The House of the Sun: stairs, halls and side rooms, with the shrine at the top.
places[6] = {
  map = [[
    *  b  T  -  -  b  *   ppppppp
    o3 d1 -  -  -  d1 t3  ppppppp
    #  s2 o2 l3 t2 s2 #   ppppppp
    o2 l2 F  -  t1 Z  -   nmmmmoo
    t2 d1 -  -  o2 l1 g2  nmmmmoo
    #  *  o1 t2 l1 *  #   ..lll..
    E  -  o2 g1 t1 X  -   jjjjkkk
    -  -  l1 o1 t2 o2 s1  jjjjkkk
    o1 t1 #  D  -  #  l2  ii.hhhh
    l1 o2 &  -  -  o1 t1  ii.hhhh
    t1 Y  -  o2 l1 C  -   ggggfff
    o2 l1 t1 s1 o1 -  -   ggggfff
    #  *  B  -  t1 *  #   ..ddd..
    o1 l1 -  -  o1 t1 o1  ccdddee
    t1 g1 o2 t1 l1 o1 b   ccdddee
    l1 o1 t1 R  -  o1 l1  aaabbbb
    o1 t1 l1 -  -  t1 o2  aaabbbb
    t1 o1 A  -  o1 l1 t1  .......
    .  .  -  -  .  .  .   .......
    .  .  .  .  .  .  .   .......
    &  .  .  .  .  .  &   .......]],
  -- { number of digs, points when it is empty }
  emitters = { A = { 27, 4 }, B = { 40, 4 }, C = { 48, 6 }, D = { 54, 6 }, E = { 59, 8 }, F = { 62, 8 } },
  -- { the item that opens it, the items that appear when it opens }
  barriers = { X = { "l5", "d2 s2" }, Y = { "t5", "s3" }, Z = { "o6", "d3 g3" } },
  -- { points, the items that open it }
  fog = {
    { 4, "o3" }, { 5, "o4 t4 l3" }, { 7, "o4 t4 l4" }, { 7, "o5 t5 l3" }, { 7, "o5 t4 l4" }, { 8, "o5 t5 l5" },
    { 8, "o6 l4" }, { 11, "t6 t5 o6" }, { 12, "o6 t6 l5*2" }, { 10, "o6 o5 l5" }, { 12, "t6 t5*2 o6" },
    { 14, "o6*2 t6 l5*3" }, { 11, "o6 o5 l5*2" }, { 16, "t6*2 t5*2 o6*2" }, { 17, "o6*2 t6*2 l5*4" },
    { 15, "o6*2 t6*2 l5*2" },
  },
}
