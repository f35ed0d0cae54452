-- Actions that scripts have scheduled (engine/application/journal.h). Rows are never deleted.
CREATE TABLE u_actions_h(id INTEGER PRIMARY KEY, name TEXT NOT NULL UNIQUE);  -- names of actions
CREATE TABLE u_actions_t(id INTEGER PRIMARY KEY, name TEXT NOT NULL UNIQUE);  -- tags
-- state: 1 started, 2 pending, 3 completed, 4 failed, 5 canceled.
CREATE TABLE u_actions(
    id INTEGER PRIMARY KEY, name_id INTEGER NOT NULL, tag_id INTEGER NOT NULL, state INTEGER NOT NULL,
    args TEXT NOT NULL);
CREATE INDEX u_actions_pending ON u_actions(tag_id) WHERE state=2;
