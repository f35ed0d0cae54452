-- Increase this whenever values of the merge board change. Analytics report it, to compare players of each balance.
BalanceVersion = 1
