-- Film Night: a reward for each rewarded ad. SKU buys all that are left at once, so the most valuable ones come last.
SKU = "films.0_99"
rewards = {
  { energy = 10 }, { gold = 15 }, { mg_items = { bA1 = 1 } }, { energy = 10 },
  { diamonds = 1 }, { energy = 10 }, { diamonds = 3 }, { mg_items = { sA1 = 1, bB1 = 1 } },
}
