-- A live event's state, counters and progress, as JSON.
CREATE TABLE game_events(name TEXT NOT NULL PRIMARY KEY, data TEXT NOT NULL) WITHOUT ROWID;

INSERT INTO querys(name, query) VALUES
('GameEventGetData', 'SELECT data AS value FROM game_events WHERE name={0}'),
('GameEventAdd', 'INSERT INTO game_events VALUES({0}, {1})'),
('GameEventSetData', 'UPDATE game_events SET data={1} WHERE name={0}'),
('GameEventsGetAll', 'SELECT name, data FROM game_events');
