-- Contains every column, so that a rescue can restore the handlers from it if the table is damaged. A timer without its
-- handler runs but does nothing: energy would never regenerate again.
CREATE INDEX timer_handlers_rows ON timer_handlers(timer, name, calls);
