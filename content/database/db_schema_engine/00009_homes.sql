-- The devices on which this garden has been, the current one last: one row for each time that it came to a device, with
-- the number of saves there. A garden that is older than this table counts as saved once.
CREATE TABLE homes(id INTEGER PRIMARY KEY, name TEXT NOT NULL UNIQUE, saves INTEGER NOT NULL DEFAULT 0);
INSERT INTO homes(name, saves) SELECT hex(randomblob(8)), COUNT(*)>0 FROM g_values;
