-- Why a payment couldn't be delivered completely, so that support can do it later.
ALTER TABLE deliveries ADD COLUMN error TEXT;
