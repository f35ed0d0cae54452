// The framework: see docs/architecture.md.
