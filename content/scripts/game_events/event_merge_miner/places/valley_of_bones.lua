-- The Valley of Bones: wide fields to dig, and the skeleton of a former resident.
places[4] = {
  map = [[
    o2 #  b  Z  -  #  o3  nnnnnnn
    d1 T  -  -  t2 l2 s2  nnnnnnn
    g2 -  -  -  o2 t2 d1  nnnnnnn
    l1 F  -  *  o2 t1 l2  lll.mmm
    o1 -  -  #  X  -  s1  lll.mmm
    t1 o2 l1 t2 o1 E  -   kkkkjjj
    o1 g1 t1 o2 b  -  -   kkkkjjj
    #  D  -  &  t1 o1 l1  hhh.iii
    o2 -  -  *  o1 t2 g1  hhh.iii
    t1 o1 l1 o2 t1 C  -   ggggfff
    l1 Y  -  s1 o1 -  -   ggggfff
    o1 t1 #  o1 B  -  t1  ee.dddd
    l2 o1 %  l1 -  -  o1  ee.dddd
    t1 o1 l1 R  -  o1 #   aaabbcc
    g1 l1 o1 -  -  t1 o2  aaabbcc
    l1 o1 t1 o1 A  -  o1  .......
    .  .  .  .  -  -  .   .......
    .  .  .  .  .  .  .   .......
    *  .  .  .  .  %  #   .......]],
  -- { number of digs, points when it is empty }
  emitters = { A = { 26, 4 }, B = { 38, 4 }, C = { 44, 6 }, D = { 50, 6 }, E = { 54, 8 }, F = { 58, 8 } },
  -- { the item that opens it, the items that appear when it opens }
  barriers = { X = { "l5", "d2 s2" }, Y = { "t5", "s3" }, Z = { "o6", "d3" } },
  -- { points, the items that open it }
  fog = {
    { 4, "o3 l2" }, { 7, "o4 t4 l3" }, { 8, "o5 t4 l4" }, { 8, "o5 t5 l4" }, { 9, "o5 t5 l4" }, { 12, "o6 t6 l5" },
    { 10, "o6 l5" }, { 12, "t6 t5 o6" }, { 13, "o6 t6 l5*2" }, { 13, "o6 o5*2 l5*2" }, { 16, "t6 t5*3 o6*2" },
    { 15, "o6 t6 l5*3" }, { 14, "o6 o5*3 l5*2" }, { 23, "o6*3 t6*4 l5*3" },
  },
}
