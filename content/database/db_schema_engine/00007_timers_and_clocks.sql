-- running: the duration of the current run in seconds, if the timer's period has been changed since its start.
-- given_up: finish time of a run that ended because the clock was set back.
ALTER TABLE timers ADD COLUMN running INTEGER NOT NULL DEFAULT 0;
ALTER TABLE timers ADD COLUMN given_up INTEGER NOT NULL DEFAULT 0;
INSERT OR REPLACE INTO querys(name, query) VALUES
('TSGetTimers', 'SELECT name, seconds, time_long, repeat, active, running, given_up FROM timers ORDER BY rowid'),
('TSStartTimer', 'UPDATE timers SET time_long={1}, seconds={2}, running=0, active=1 WHERE name={0}'),
('TSChangeTime', 'UPDATE timers SET time_long={1}, seconds={2}, running={3} WHERE name={0}'),
('TSFollowClock', 'UPDATE timers SET time_long={1}, given_up={2}, running=0 WHERE name={0}');
