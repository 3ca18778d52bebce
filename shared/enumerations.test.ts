import assert from 'node:assert/strict';
import { test } from 'node:test';
import {
  AccountPlan,
  AuditEventType,
  ColumnSemantic,
  EvidenceClassification,
  GenccClassification,
  GenomeVersion,
  memberFor,
  SampleSexType,
} from './enumerations.ts';

test('members are named and ordered as stored records and select boxes rely on', () => {
  const cases: [members: Record<string, string>, position: number, name: string, text: string][] = [
    [GenomeVersion, 1, 'HG38', 'hg38'],
    [SampleSexType, 2, 'INTERSEX', 'intersex'],
    [GenccClassification, 5, 'ANIMAL', 'ANIMAL'],
    [EvidenceClassification, 5, 'DISPUTED', 'DISPUTED'],
    [AccountPlan, 0, 'BLOCKED', 'BLOCKED'],
    [AuditEventType, 51, 'ADMIN_IMPERSONATION_ENDED', 'ADMIN_IMPERSONATION_ENDED'],
    [ColumnSemantic, 94, 'COMMENT', 'COMMENT'],
  ];
  for (const [members, position, name, text] of cases)
    assert.deepEqual(Object.entries(members)[position], [name, text]);
});

test('only the exact text is a member', () => {
  assert.equal(memberFor(GenomeVersion, 'hg38'), 'hg38');
  for (const text of ['HG38', 'constructor', '', null]) assert.equal(memberFor(GenomeVersion, text), undefined);
});
