-- Payments whose products have been delivered. `payment`: the store's ID for it. `is_counted`: reported as revenue.
CREATE TABLE deliveries(
    payment TEXT NOT NULL PRIMARY KEY, sku TEXT NOT NULL, is_counted INTEGER NOT NULL DEFAULT 0) WITHOUT ROWID;
