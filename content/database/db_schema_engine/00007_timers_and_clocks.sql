-- running: the seconds with which the current run began, if its timer has another period by now. given_up: the finish of
-- a run that ended when the clock was set back.
ALTER TABLE timers ADD COLUMN running INTEGER NOT NULL DEFAULT 0;
ALTER TABLE timers ADD COLUMN given_up INTEGER NOT NULL DEFAULT 0;
INSERT OR REPLACE INTO querys(name, query) VALUES
('TSGetTimers', 'SELECT name, seconds, time_long, repeat, active, running, given_up FROM timers ORDER BY rowid'),
('TSStartTimer', 'UPDATE timers SET time_long={1}, seconds={2}, running=0, active=1 WHERE name={0}'),
('TSChangeTime', 'UPDATE timers SET time_long={1}, seconds={2}, running={3} WHERE name={0}'),
('TSFollowClock', 'UPDATE timers SET time_long={1}, given_up={2}, running=0 WHERE name={0}');
