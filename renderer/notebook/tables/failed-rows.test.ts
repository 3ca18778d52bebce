/*
 * Overlapping changes must share one report and separate ones get their own. The whole list of
 * calls is compared, so an extra report fails too.
 */
import { expect, it, vi } from 'vitest';
import { UnknownOutcome } from '../../frame/api/lost-answer';
import { FailedRows } from './failed-rows';

it('names the failed rows of one bulk command in one message, and says nothing when all went well', async () => {
  const report = vi.fn();
  const rows = new FailedRows('added to', report);
  const refused = () => Promise.reject({ error: { detail: 'The notebook is final.' } });

  // All three calls start before any settles, so only the last to settle reports, naming 1:100 and
  // 1:300 together.
  await Promise.all([
    rows.watch('1:100', refused()),
    rows.watch('1:200', Promise.resolve()),
    rows.watch('1:300', refused()),
  ]);
  await rows.watch('1:400', Promise.resolve());
  await rows.watch('1:500', Promise.reject(new UnknownOutcome('The server does not answer.')));

  expect(report.mock.calls).toEqual([
    ['1:100, 1:300: The notebook is final.', '2 variants were not added to the notebook'],
    ['1:500: The server does not answer.', '1 variant was perhaps not added to the notebook'],
  ]);
});
