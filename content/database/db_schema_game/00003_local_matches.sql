-- Players of matches that run without a server, as JSON: the bots and the real player. One key for each live event.
CREATE TABLE local_match_keys(id INTEGER PRIMARY KEY, name TEXT NOT NULL UNIQUE);
CREATE TABLE local_match_players(id INTEGER PRIMARY KEY, key_id INTEGER NOT NULL, data TEXT);
CREATE INDEX local_match_players_keys ON local_match_players(key_id);

INSERT INTO querys(name, query) VALUES
('LocalMatchPlayersGetKeyId', 'SELECT id AS value FROM local_match_keys WHERE name={0}'),
('LocalMatchPlayersAddKeyId', 'INSERT INTO local_match_keys(name) VALUES({0}) RETURNING id AS value'),
('LocalMatchPlayersCreate', 'SELECT id, data FROM local_match_players WHERE key_id={0} ORDER BY id LIMIT {1}'),
('LocalMatchPlayerAdd', 'INSERT INTO local_match_players(key_id, data) VALUES({0}, {1}) RETURNING id AS value'),
('LocalMatchPlayerSetData', 'UPDATE local_match_players SET data={1} WHERE id={0}'),
('LocalMatchPlayersGet', 'SELECT id, data FROM local_match_players WHERE key_id=(SELECT id FROM local_match_keys WHERE name={0}) ORDER BY id'),
('LocalMatchPlayersRemove', 'DELETE FROM local_match_players WHERE key_id=(SELECT id FROM local_match_keys WHERE name={0})');
