-- The Golden Sheaf: sheaves needed to enter the tournament. The tournament service sets its dates and rewards.
TournamentStartPointsLimit = 30
