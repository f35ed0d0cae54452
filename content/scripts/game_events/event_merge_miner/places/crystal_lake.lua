-- The Crystal Lake: from one shore to the other, up to the boat.
places[2] = {
  map = [[
    *  T  -  -  d2 b  #   mmmmmmm
    o3 -  -  -  s2 g2 o2  mmmmmmm
    t2 l1 #  F  -  o2 t1  ll.kkkk
    o1 b  %  -  -  l2 d1  ll.kkkk
    E  -  o2 l1 #  t1 o1  iiii.jj
    -  -  t1 s1 &  Y  -   iiii.jj
    o2 t2 #  D  -  o1 l1  hh.gggg
    l1 g1 %  -  -  t1 o2  hh.gggg
    C  -  t1 o1 *  l1 t2  eeee.ff
    -  -  X  -  #  o1 s1  eeee.ff
    o1 l1 #  B  -  t1 o1  dd.cccc
    t1 o1 &  -  -  o1 b   dd.cccc
    o1 t1 l1 o1 #  R  -   aaaa.bb
    l1 o1 t1 g1 %  -  -   aaaa.bb
    o1 A  -  l1 t1 o1 *   .......
    .  -  -  .  .  .  .   .......
    .  .  .  .  .  .  .   .......
    #  &  .  .  .  .  .   .......]],
  -- { number of digs, points when it is empty }
  emitters = { A = { 25, 4 }, B = { 35, 4 }, C = { 41, 6 }, D = { 46, 6 }, E = { 50, 8 }, F = { 53, 8 } },
  -- { the item that opens it, the items that appear when it opens }
  barriers = { X = { "l5", "d2 g2" }, Y = { "t5", "s3" } },
  -- { points, the items that open it }
  fog = {
    { 5, "o3 l2" }, { 7, "o4 t4 l3" }, { 9, "o5 t5 l4" }, { 9, "o5 t5 l4" }, { 11, "o6 t5 l4" }, { 12, "o6 t5 l5" },
    { 10, "o6 l5" }, { 14, "t6 t5*2 o6" }, { 18, "o6*2 t6 l5*3" }, { 11, "o6 o5 l5" }, { 19, "t6*2 t5*2 o6*2" },
    { 19, "o6*2 t6 l5*4" }, { 20, "o6*3 t6*2 l5*2" },
  },
}
