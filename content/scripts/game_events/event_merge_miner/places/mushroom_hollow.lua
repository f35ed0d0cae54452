-- The Mushroom Hollow: nooks between roots, and a fallen trunk full of life.
places[3] = {
  map = [[
    %  T  -  -  #  d1 b   mmmmmnn
    o3 -  -  -  s2 X  -   mmmmmnn
    l2 t2 o2 l1 d1 o2 g2  mmmmmnn
    F  -  &  t1 o2 l2 #   kk.llll
    -  -  #  o1 t2 s1 o2  kk.llll
    t1 o2 l1 *  E  -  o1  iii.jjj
    Y  -  t2 %  -  -  l1  iii.jjj
    l2 o1 b  #  t1 o1 g1  iii.jjj
    &  D  -  o2 t1 Z  -   gggghhh
    o1 -  -  l1 t1 o2 l1  gggghhh
    t2 o1 C  -  &  o1 t1  eeee.ff
    l1 s1 -  -  #  l1 o2  eeee.ff
    o1 t1 #  B  -  l1 o1  cc.dddd
    g1 o2 %  -  -  t1 t1  cc.dddd
    R  -  o1 *  t1 o1 l1  aaa.bbb
    -  -  t1 #  o1 l1 o1  aaa.bbb
    o1 l1 A  -  o1 t1 l1  .......
    .  .  -  -  .  .  .   .......
    .  .  .  .  .  .  .   .......
    &  .  .  .  .  #  %   .......]],
  -- { number of digs, points when it is empty }
  emitters = { A = { 25, 4 }, B = { 36, 4 }, C = { 43, 6 }, D = { 48, 6 }, E = { 52, 8 }, F = { 56, 8 } },
  -- { the item that opens it, the items that appear when it opens }
  barriers = { X = { "l5", "d2 s2" }, Y = { "t5", "g3" }, Z = { "o5", "d2 s2" } },
  -- { points, the items that open it }
  fog = {
    { 4, "o3 l2" }, { 7, "o4 t4 l3" }, { 8, "o5 t4 l4" }, { 9, "o5 t5 l4" }, { 9, "o5 t5 l4" }, { 11, "o6 t5 l5" },
    { 9, "o6 l5" }, { 14, "t6 t5*2 o6" }, { 13, "o6 t6 l5*2" }, { 13, "o6 o5*2 l5*2" }, { 15, "t6 t5*3 o6" },
    { 17, "o6*2 t6 l5*3" }, { 14, "o6 o5*3 l5*2" }, { 21, "o6*2 t6*4 l5*2" },
  },
}
