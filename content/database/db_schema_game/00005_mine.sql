-- The board of the mine's current place. `tag` is the cell, `rs` is 1 while the row is in use. Free rows are reused.
CREATE TABLE merge_miner_board(
    id INTEGER PRIMARY KEY, type INTEGER NOT NULL DEFAULT 0, tag INTEGER, rs INTEGER NOT NULL, key_id INTEGER, data TEXT);
