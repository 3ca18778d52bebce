/*
 * Collects every host named after `://` in the policy, without its port, and expects just the two
 * loopback names.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { contentSecurityPolicy } from './content-security-policy.ts';

test('lets the page reach nothing outside this computer', () => {
  const hosts = contentSecurityPolicy('http://127.0.0.1:7185/cloud').match(/(?<=:\/\/)[^\s:;/]+/g) ?? [];
  assert.deepEqual([...new Set(hosts)].sort(), ['127.0.0.1', 'localhost']);
});
