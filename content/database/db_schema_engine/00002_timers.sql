-- Countdowns that continue while the game is closed. time_long: finish time in ticks of 100 ns since 0001-01-01 UTC.
CREATE TABLE timers(
    name TEXT NOT NULL PRIMARY KEY, seconds INTEGER NOT NULL, time_long INTEGER NOT NULL DEFAULT 0,
    repeat INTEGER NOT NULL, active INTEGER NOT NULL);
-- How often a timer has finished since its handler was last called.
CREATE TABLE timer_handlers(
    timer TEXT NOT NULL, name TEXT NOT NULL, calls INTEGER NOT NULL DEFAULT 0, PRIMARY KEY(timer, name));

INSERT INTO querys(name, query) VALUES
('TSGetTimers', 'SELECT name, seconds, time_long, repeat, active FROM timers ORDER BY rowid'),
('TSGetHandlers', 'SELECT name, calls FROM timer_handlers WHERE timer={0} ORDER BY rowid'),
('TSAddTimer', 'INSERT INTO timers(name, seconds, repeat, active) VALUES({0}, {1}, {2}, {3})'),
('TSStartTimer', 'UPDATE timers SET time_long={1}, seconds={2}, active=1 WHERE name={0}'),
('TSDeactivateTimer', 'UPDATE timers SET active=0 WHERE name={0}'),
('TSChangeTime', 'UPDATE timers SET time_long={1}, seconds={2} WHERE name={0}'),
('TSDeleteTimer', 'DELETE FROM timer_handlers WHERE timer={0}; DELETE FROM timers WHERE name={0}'),
('TSAddHandler', 'INSERT INTO timer_handlers(timer, name) VALUES({0}, {1})'),
('TSRemoveHandler', 'DELETE FROM timer_handlers WHERE timer={0} AND name={1}'),
('TSUpdateHandler', 'UPDATE timer_handlers SET calls={2} WHERE timer={0} AND name={1}');
