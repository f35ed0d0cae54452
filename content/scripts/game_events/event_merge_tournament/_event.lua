-- The Flower Show: so many rosettes lead to the table. Its days, gifts and prizes are told by the tournaments' service.
TournamentStartPointsLimit = 60
