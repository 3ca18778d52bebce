import assert from 'node:assert/strict';
import { test } from 'node:test';
import { calendarDate, formatCalendarDate } from '#shared/calendar-date';

test('a day is the first ten characters, whatever time and zone follow', () => {
  for (const text of ['2010-03-05', '2010-03-05T00:00:00Z', '2010-03-05T23:30:00-05:00']) {
    assert.equal(formatCalendarDate(text), '05 Mar 2010');
  }
});

test('what is no day is not moved to one', () => {
  for (const text of ['2010-02-30', '2010-03', '05.03.2010', '']) assert.equal(calendarDate(text), undefined);
});
