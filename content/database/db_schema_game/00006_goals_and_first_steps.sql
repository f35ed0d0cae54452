-- The daily tasks. A row without data is free and will be reused.
CREATE TABLE game_tasks(id INTEGER PRIMARY KEY, data TEXT);

-- Tutorial steps that the player has completed.
CREATE TABLE tutorial(name TEXT NOT NULL PRIMARY KEY) WITHOUT ROWID;

INSERT INTO querys(name, query) VALUES
('GameTaskGetFreeId', 'SELECT id AS value FROM game_tasks WHERE data IS NULL ORDER BY id LIMIT 1'),
('GameTaskAdd', 'INSERT INTO game_tasks(data) VALUES({0})'),
('GameTaskSetData', 'UPDATE game_tasks SET data={1} WHERE id={0}'),
('GameTaskRemove', 'UPDATE game_tasks SET data=NULL WHERE id={0}'),
-- Descending, so that the last row is restored first.
('GameTasksGetAll', 'SELECT id, data FROM game_tasks WHERE data IS NOT NULL ORDER BY id DESC');
