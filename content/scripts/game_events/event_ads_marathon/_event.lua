-- Film Night: a reward for each rewarded ad. SKU buys all that are left at once.
SKU = "films.2_99"
rewards = {
  { energy = 10 }, { gold = 15 }, { mg_items = { bA1 = 1 } }, { energy = 10 },
  { diamonds = 1 }, { mg_items = { sA1 = 1 } }, { energy = 10 }, { diamonds = 3, mg_items = { bB1 = 1 } },
}
