-- Named queries. {0}, {1} ... are bound arguments, so they stand without quotes.
CREATE TABLE querys(name TEXT NOT NULL PRIMARY KEY, query TEXT NOT NULL) WITHOUT ROWID;

-- Values are stored as text, whatever their type: "1.10" must not become 1.1.
CREATE TABLE g_values(id INTEGER PRIMARY KEY, name TEXT NOT NULL UNIQUE, value TEXT NOT NULL, type TEXT NOT NULL);
INSERT INTO querys(name, query) VALUES
('GlobalValueGet', 'SELECT value, type FROM g_values WHERE name={0}'),
('GlobalValueSet', 'INSERT INTO g_values(name, value, type) VALUES({0}, {1}, {2})
    ON CONFLICT(name) DO UPDATE SET value=excluded.value, type=excluded.type');

CREATE TABLE chapter_values(
    chapter TEXT NOT NULL, name TEXT NOT NULL, value TEXT NOT NULL, type TEXT NOT NULL,
    PRIMARY KEY(chapter, name)) WITHOUT ROWID;
INSERT INTO querys(name, query) VALUES
('ChapterValueGet', 'SELECT value, type FROM chapter_values WHERE chapter={0} AND name={1}'),
('ChapterValueSet', 'INSERT OR REPLACE INTO chapter_values(chapter, name, value, type) VALUES({0}, {1}, {2}, {3})'),
('ChapterValueClearChapter', 'DELETE FROM chapter_values WHERE chapter={0}');

-- One row for each scene that stores values.
CREATE TABLE saves(id INTEGER PRIMARY KEY, chapter TEXT NOT NULL, scene TEXT NOT NULL, UNIQUE(chapter, scene));
CREATE TABLE scene_values(
    save_id INTEGER NOT NULL, name TEXT NOT NULL, ext TEXT NOT NULL, value TEXT NOT NULL, type TEXT NOT NULL,
    PRIMARY KEY(save_id, name, ext)) WITHOUT ROWID;
INSERT INTO querys(name, query) VALUES
('SaveIdGet', 'SELECT id AS value FROM saves WHERE chapter={0} AND scene={1}'),
('SaveIdInsert', 'INSERT INTO saves(chapter, scene) VALUES({0}, {1})'),
('SaveIdGetLast', 'SELECT last_insert_rowid() AS value'),
('SceneGetValue', 'SELECT value, type FROM scene_values WHERE save_id={0} AND name={1} AND ext='''''),
('SceneGetValueExt', 'SELECT value, type FROM scene_values WHERE save_id={0} AND name={1} AND ext={2}'),
('SceneSetValue', 'INSERT OR REPLACE INTO scene_values(save_id, name, value, ext, type) VALUES({0}, {1}, {2}, {3}, {4})'),
('SceneGetValuesByExt', 'SELECT name, value FROM scene_values WHERE save_id={0} AND ext={1}'),
('SceneClearChapter', 'DELETE FROM scene_values WHERE save_id IN (SELECT id FROM saves WHERE chapter={0})');

CREATE TABLE inventory(item_name TEXT NOT NULL PRIMARY KEY, count INTEGER NOT NULL) WITHOUT ROWID;
INSERT INTO querys(name, query) VALUES
('InvGetList', 'SELECT item_name FROM inventory WHERE count>0'),
('InvAddItems', 'INSERT INTO inventory(item_name, count) VALUES({0}, {1})
    ON CONFLICT(item_name) DO UPDATE SET count=count+excluded.count'),
('InvRemoveItems', 'UPDATE inventory SET count=MAX(0, count-{1}) WHERE item_name={0}'),
('InvGetNumOfItem', 'SELECT count AS value FROM inventory WHERE item_name={0}');

-- complete_date is in Unix seconds.
CREATE TABLE purchases(id INTEGER PRIMARY KEY, iap_name TEXT NOT NULL, complete_date INTEGER NOT NULL);
INSERT INTO querys(name, query) VALUES
('AddPurchase', 'INSERT INTO purchases(iap_name, complete_date) VALUES({0}, CAST(strftime(''%s'', ''now'') AS INTEGER))'),
('GetPurchasesCount', 'SELECT COUNT(*) AS result FROM purchases'),
('GetPurchasesCountByName', 'SELECT COUNT(*) AS result FROM purchases WHERE iap_name={0}');
