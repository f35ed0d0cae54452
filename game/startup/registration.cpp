// The game: see docs/architecture.md.
