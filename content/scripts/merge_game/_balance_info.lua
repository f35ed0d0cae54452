-- Increase this whenever values of the merge board change. Each start of the game logs it, with the player's balance.
BalanceVersion = 2
