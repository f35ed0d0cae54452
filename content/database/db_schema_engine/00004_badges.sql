-- The number of new things behind a button, by the name of its badge.
CREATE TABLE badges(name TEXT NOT NULL PRIMARY KEY, value INTEGER NOT NULL) WITHOUT ROWID;

INSERT INTO querys(name, query) VALUES
('BadgesGetList', 'SELECT name, value FROM badges WHERE value>0'),
('BadgeSetValue', 'INSERT OR REPLACE INTO badges VALUES({0}, {1})');
