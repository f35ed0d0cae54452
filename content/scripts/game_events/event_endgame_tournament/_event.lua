-- The Golden Sheaf: so many sheaves lead to the table. Its days and prizes are told by the tournaments' service.
TournamentStartPointsLimit = 30
