import type { PatientFacts } from '#shared/sample';

interface Analysis<Term> extends PatientFacts<Term> {
  child?: Patient<Term>;
  modified?: Patient<Term>;
}

interface Patient<Term> {
  name: string;
  facts?: PatientFacts<Term>;
}

/** A form sends "unknown" also when nobody has chosen it. */
export const isTold = (value: unknown): boolean =>
  Array.isArray(value) ? value.length > 0 : value !== undefined && value !== '' && value !== 'unknown';

/** What a trio does not tell itself is its child's, and a pair's its tumour's. */
export function patientFacts<Term>(analysis: Analysis<Term>): PatientFacts<Term> {
  const { sex, diagnosis, dateOfCollection, phenotypeHO, child, modified } = analysis;
  const own = { sex, diagnosis, dateOfCollection, phenotypeHO };
  const patient = child ?? modified;
  if (!patient) return own;
  const told = Object.fromEntries(Object.entries(own).filter(([, value]) => isTold(value)));
  return { ...(patient.facts ?? { closedSample: patient.name }), ...told };
}
