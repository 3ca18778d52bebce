import { reportSubject } from '#shared/report-subject';
import type { PatientFacts } from '#shared/sample';
import type { ReportSubject, Workspace } from '#shared/workspace';
import type { DescribeTerm } from '../samples/sample-details.ts';
import type { SampleFacts } from '../samples/sample-facts.ts';
import type { Workspaces } from './workspaces.ts';

/** Gives what a report says of the sample now. Its terms' names come from a file, which a transaction cannot wait for. */
export async function subjectReader(readFacts: () => PatientFacts<string>, describeTerm: DescribeTerm) {
  const terms = await Promise.all((readFacts().phenotypeHO ?? []).map(describeTerm));
  return (workspace: Workspace): ReportSubject => {
    const facts = readFacts();
    const phenotypeHO = facts.phenotypeHO?.map((id) => terms.find((term) => term.id === id) ?? { id, name: id });
    return reportSubject(workspace, { ...facts, phenotypeHO });
  };
}

/**
 * Earlier versions signed reports without keeping what they say of the sample. For the start of the service: they keep
 * what it says now, before anybody can change that. What a trio's child says now, nobody has signed.
 */
export async function keepSubjects(
  { workspaces, sampleFacts }: { workspaces: Workspaces; sampleFacts: SampleFacts },
  describeTerm: DescribeTerm,
): Promise<void> {
  const reports = workspaces.signedWithoutSubject();
  if (reports.length === 0) return;
  const read = reports.map(async ({ id, sampleId }) => {
    return { id, subjectOf: await subjectReader(() => sampleFacts.of({ id: sampleId }), describeTerm) };
  });
  workspaces.keepSubjects(await Promise.all(read));
}
