-- REPLACE, since a timer whose row was damaged is created again while an index may still contain its name.
INSERT OR REPLACE INTO querys(name, query) VALUES
('TSAddTimer', 'INSERT OR REPLACE INTO timers(name, seconds, repeat, active) VALUES({0}, {1}, {2}, {3})'),
('TSAddHandler', 'INSERT OR REPLACE INTO timer_handlers(timer, name) VALUES({0}, {1})');
