-- Item keys are stored once; the tables of both boards refer to them by ID. "#" is a cell under a blocker.
CREATE TABLE merge_game_items_keys(key_id INTEGER PRIMARY KEY, value TEXT NOT NULL UNIQUE);

-- Rows of several kinds. `type`: 0 board cell, 1 item stack, 2 item flags, 3 inventory slot, 4 order for a chain's last
-- item, 5 daily order, 6 endless order. `tag`: the cell, slot, flags or order. A row without key and data is free and
-- will be reused, so several rows may have the same type and tag.
CREATE TABLE merge_game_items(id INTEGER PRIMARY KEY, type INTEGER NOT NULL, tag INTEGER, key_id INTEGER, data TEXT);
CREATE INDEX merge_game_items_places ON merge_game_items(type, tag);

-- Completed story orders.
CREATE TABLE merge_game_tasks(day INTEGER NOT NULL, task INTEGER NOT NULL, PRIMARY KEY(day, task)) WITHOUT ROWID;

-- Windows that are queued until their scene is open; `n` is their order.
CREATE TABLE merge_game_windows(
    id TEXT NOT NULL UNIQUE, n INTEGER, scene_name TEXT, win_name TEXT, model_type TEXT, model TEXT);

-- Rectangles of the board that the player has cleared: "x.y.width.height".
CREATE TABLE merge_game_rect_blockers(id TEXT NOT NULL UNIQUE);
