import assert from 'node:assert/strict';
import { test } from 'node:test';
import { calendarDate } from '#shared/calendar-date';

test('what is no day is not moved to one', () => {
  for (const text of ['2010-02-30', '2010-03', '05.03.2010', '']) assert.equal(calendarDate(text), undefined);
});
