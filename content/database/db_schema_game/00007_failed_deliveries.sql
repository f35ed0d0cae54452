-- Why not all of a payment was given: support can do it later.
ALTER TABLE deliveries ADD COLUMN error TEXT;
