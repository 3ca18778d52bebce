/*
 * Sends password checks through `hashInTurn` and failures through `SignInFailures`, and checks who
 * has to wait and for how long. The first test records the order in which the hashes begin, the
 * second moves a mocked clock to measure each pause.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { hashInTurn } from './password-turns.ts';
import { SignInFailures } from './sign-in-failures.ts';

test('a flood of wrong passwords keeps nobody waiting, whether it is for one name or for many', async () => {
  for (const nameOf of [() => 'anna', (index: number) => `made-up-${index}`]) {
    // Two guesses take the free places at once. Of the lines with equally many turns the last to
    // come goes first, so ben begins third and anna fourth.
    const order: string[] = [];
    const check = (name: string, title = name) => hashInTurn(name, async () => void order.push(title));
    const flood = Array.from({ length: 1000 }, (_, index) => check(nameOf(index), 'guess'));
    await Promise.all([...flood, check('anna'), check('ben')]);
    assert.equal(order.length, 1002);
    for (const person of ['anna', 'ben'])
      assert.ok(order.indexOf(person) < 5, `${order.indexOf(person)} before ${person}`);
  }
});

test('a name waits after failures, 5 seconds at most, until somebody signs in', async (t) => {
  t.mock.timers.enable({ apis: ['setTimeout'] });
  const failures = new SignInFailures();
  async function secondsToWait(): Promise<number> {
    const pause = failures.pause('anna').then(() => true);
    for (let seconds = 0; ; seconds++) {
      // Only `setTimeout` is mocked, so `setImmediate` gives a finished pause one real round of
      // the event loop to win the race.
      if (await Promise.race([pause, new Promise((go) => setImmediate(go, false))])) return seconds;
      t.mock.timers.tick(1000);
    }
  }

  const waits: number[] = [];
  for (let failed = 0; failed < 10; failed++) {
    waits.push(await secondsToWait());
    failures.note('anna', false);
  }
  // The pause is the failures less 2, from 0 to 5 seconds: 3 failures cost 1 second, 9 cost 5.
  assert.deepEqual(waits, [0, 0, 0, 1, 2, 3, 4, 5, 5, 5]);
  failures.note('anna', true);
  assert.equal(await secondsToWait(), 0);
});
