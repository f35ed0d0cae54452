-- Payments whose products the player has. `payment`: the store's own id.
CREATE TABLE deliveries(payment TEXT NOT NULL PRIMARY KEY, sku TEXT NOT NULL) WITHOUT ROWID;
