-- The Lamp Mine: galleries one above the other, with the old engine at the very top.
places[1] = {
  map = [[
    #  T  -  -  d1 b  *   mmmmmmm
    g2 -  -  -  s2 o3 #   mmmmmmm
    o2 X  -  t3 l2 F  -   lllkkkk
    t1 o1 s1 o2 l1 -  -   lllkkkk
    E  -  l2 *  d1 t2 o1  iii.jjj
    -  -  o2 #  t1 o1 g1  iii.jjj
    b  o2 t1 D  -  l1 #   hhhgggg
    t2 l1 o1 -  -  o1 t1  hhhgggg
    C  -  l1 o2 Y  -  o1  eeeffff
    -  -  o1 t1 g1 t1 l1  eeeffff
    t1 o1 l1 *  B  -  o1  ddd.ccc
    o1 g1 o1 #  -  -  l1  ddd.ccc
    l1 R  -  o1 t1 l1 s1  aaabbbb
    o1 -  -  t1 o1 o2 t1  aaabbbb
    o1 l1 o1 A  -  t1 #   .......
    .  .  .  -  -  .  .   .......
    .  .  .  .  .  .  .   .......
    *  .  .  .  .  .  #   .......]],
  -- { number of digs, points when it is empty }
  emitters = { A = { 24, 4 }, B = { 34, 4 }, C = { 40, 6 }, D = { 44, 6 }, E = { 48, 8 }, F = { 50, 8 } },
  -- { the item that opens it, the items that appear when it opens }
  barriers = { X = { "l5", "d2 s2" }, Y = { "t4", "s2 g2" } },
  -- { points, the items that open it }
  fog = {
    { 5, "o3 l2" }, { 7, "o4 t4 l3" }, { 9, "o5 t5 l4" }, { 10, "o5 t5 l4" }, { 11, "o6 t5 l4" }, { 11, "o6 t5 l5" },
    { 11, "o6 l5" }, { 14, "t6 t5*2 o6" }, { 14, "o6 t6 l5*2" }, { 16, "o6 o5*3 l5*2" }, { 17, "t6*2 t5*2 o6" },
    { 18, "o6*2 t6 l5*4" }, { 21, "o6*3 t6*2 l5*2" },
  },
}
