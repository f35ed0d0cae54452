-- The Flower Show: rosettes needed to enter the tournament. The tournament service sets its dates and rewards.
TournamentStartPointsLimit = 60
