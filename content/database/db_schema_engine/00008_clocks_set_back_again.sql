-- Finish times of runs that ended because the clock was set back: a timer can have several.
CREATE TABLE timers_given_up(timer TEXT NOT NULL, finish INTEGER NOT NULL, PRIMARY KEY(timer, finish));
INSERT INTO timers_given_up(timer, finish) SELECT name, given_up FROM timers WHERE given_up>0;
ALTER TABLE timers DROP COLUMN given_up;
INSERT OR REPLACE INTO querys(name, query) VALUES
('TSGetTimers', 'SELECT name, seconds, time_long, repeat, active, running FROM timers ORDER BY rowid'),
('TSGetGivenUp', 'SELECT finish FROM timers_given_up WHERE timer={0}'),
('TSGiveUp', 'INSERT OR REPLACE INTO timers_given_up(timer, finish) VALUES({0}, {1})'),
('TSFollowClock', 'UPDATE timers SET time_long={1}, running=0 WHERE name={0}'),
('TSDeleteTimer', 'DELETE FROM timers_given_up WHERE timer={0}; DELETE FROM timer_handlers WHERE timer={0};
DELETE FROM timers WHERE name={0}');
