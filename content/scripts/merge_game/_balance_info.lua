-- Raised whenever the numbers of the merge board change: analytics tell by it which ones a player had.
BalanceVersion = 1
