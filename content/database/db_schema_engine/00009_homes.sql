-- Where this garden has lived, the last row being where it lives now: one for each time that it came to a phone, with how
-- often it was saved there. One that is older than this table may have been saved.
CREATE TABLE homes(id INTEGER PRIMARY KEY, name TEXT NOT NULL UNIQUE, saves INTEGER NOT NULL DEFAULT 0);
INSERT INTO homes(name, saves) SELECT hex(randomblob(8)), COUNT(*)>0 FROM g_values;
