-- Messages that a scene will receive when it next opens, as [["purchase",null],...]. Rows are reused, not deleted.
CREATE TABLE scene_messages(scene TEXT NOT NULL PRIMARY KEY, value TEXT NOT NULL) WITHOUT ROWID;
INSERT INTO querys(name, query) VALUES
('SceneMessagesGet', 'SELECT value FROM scene_messages WHERE scene={0}'),
('SceneMessagesInsert', 'INSERT INTO scene_messages(scene, value) VALUES({0}, {1})'),
('SceneMessagesUpdate', 'UPDATE scene_messages SET value={1} WHERE scene={0}');
