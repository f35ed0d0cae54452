-- The Sailors’ Cove: two caves side by side that meet at the wreck.
places[5] = {
  map = [[
    #  b  T  -  -  d1 *   ooooooo
    o3 s2 -  -  -  g2 o2  ooooooo
    t2 l2 o2 d1 l2 t3 b   ooooooo
    F  -  o2 #  t2 Z  -   mmm.nnn
    -  -  l1 &  o1 l2 s1  mmm.nnn
    t1 o2 g1 #  E  -  o1  lll.kkk
    X  -  o1 *  -  -  t1  lll.kkk
    l1 t2 o1 #  l2 o2 d1  iii.jjj
    D  -  t1 %  o1 t1 l1  iii.jjj
    -  -  o1 #  Y  -  o2  iii.jjj
    o2 l1 t1 *  C  -  t1  hhh.ggg
    t1 s1 o1 #  -  -  o1  hhh.ggg
    B  -  o1 &  l1 t1 o2  eee.fff
    -  -  t1 #  o1 g1 b   eee.fff
    l1 o1 t1 *  o1 l1 o1  ccc.ddd
    o1 t1 l1 #  t1 o1 t1  ccc.ddd
    t1 o1 l1 o1 t1 l1 o1  aaaabbb
    o1 A  -  l1 R  -  l1  .......
    .  -  -  .  -  -  .   .......
    .  .  .  .  .  .  .   .......
    #  .  .  .  .  .  *   .......]],
  -- { number of digs, points when it is empty }
  emitters = { A = { 26, 4 }, B = { 39, 4 }, C = { 46, 6 }, D = { 52, 6 }, E = { 57, 8 }, F = { 60, 8 } },
  -- { the item that opens it, the items that appear when it opens }
  barriers = { X = { "l5", "d2 s2" }, Y = { "t5", "g3" }, Z = { "o6", "d3 s2" } },
  -- { points, the items that open it }
  fog = {
    { 4, "o3 l2" }, { 6, "o4 t4 l3" }, { 6, "o4 t4 l3" }, { 9, "o5 t5 l4" }, { 7, "o5 t4 l4" }, { 11, "o6 t6 l5" },
    { 9, "o6 l5" }, { 12, "t6 t5 o6" }, { 12, "o6 t6 l5*2" }, { 10, "o6 o5 l5" }, { 13, "t6 t5*2 o6" },
    { 16, "o6*2 t6 l5*4" }, { 12, "o6 o5*2 l5" }, { 17, "t6*2 t5*3 o6*2" }, { 20, "o6*3 t6*2 l5*5" },
  },
}
