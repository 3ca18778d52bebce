/*
 * Gathers what patientFacts needs: the sample's own facts and, if it links a child or else a
 * modified member, that member's facts, found by the same function in turn.
 */
import { patientFacts } from '#shared/patient-facts';
import type { PatientFacts } from '#shared/sample';
import type { Caller } from '../http/caller.ts';
import type { SampleFacts } from './sample-facts.ts';
import type { SampleLinks } from './sample-links.ts';
import type { Samples } from './samples.ts';

interface Stores {
  samples: Samples;
  sampleFacts: SampleFacts;
  sampleLinks: SampleLinks;
}

/** What the caller may read of whom the sample is about. Terms are ids. */
export function factsOfPatient(stores: Stores, caller: Caller, sample: { id: number }): PatientFacts<string> {
  const { members = {}, ...own } = stores.sampleFacts.of(sample);
  const id = members.child ?? members.modified;
  if (id === undefined) return patientFacts(own);
  const patient = stores.samples.find(caller, id);
  // If the caller's lookup finds no such member, the links still give its name, while its facts
  // stay undefined.
  const named = patient ?? stores.sampleLinks.membersOf(caller, sample).find((member) => member.id === id);
  const facts = patient && factsOfPatient(stores, caller, patient);
  return patientFacts({ ...own, child: { name: named?.name ?? '', facts } });
}
