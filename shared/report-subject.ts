import { distinctTerms, termText } from '#shared/phenotype-terms';
import type { PatientFacts } from '#shared/sample';
import type { ReportSubject, Workspace } from '#shared/workspace';

/** A signed notebook keeps its own. Before that, what the notebook does not say itself is its patient's. */
export function reportSubject({ subject, phenotype }: Workspace, patient: PatientFacts): ReportSubject {
  const { sex, diagnosis, phenotypeHO = [], dateOfCollection, closedSample } = patient;
  // An empty field would read as "none". Colleagues who may open that sample read the signed report, too.
  const untold = closedSample && `"${closedSample}" is not shared`;
  const terms = phenotype?.hpoTerms?.length ? phenotype.hpoTerms : distinctTerms(phenotypeHO).map(termText);
  return (
    subject ?? {
      patientSex: sex ?? untold ?? 'Unknown',
      primaryDiagnosis: phenotype?.description || diagnosis || untold || '',
      hpoTerms: terms.length === 0 && untold ? [untold] : terms,
      collectionDate: dateOfCollection?.slice(0, 10) ?? untold ?? 'Unknown',
    }
  );
}
