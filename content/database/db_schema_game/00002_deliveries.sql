-- Payments whose products the player has. `payment`: the store's own id. `is_counted`: as revenue.
CREATE TABLE deliveries(
    payment TEXT NOT NULL PRIMARY KEY, sku TEXT NOT NULL, is_counted INTEGER NOT NULL DEFAULT 0) WITHOUT ROWID;
