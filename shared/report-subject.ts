import { distinctTerms, termText } from '#shared/phenotype-terms';
import type { SampleDetails } from '#shared/sample';
import type { ReportSubject, Workspace } from '#shared/workspace';

type SampleFacts = Pick<SampleDetails, 'sex' | 'diagnosis' | 'phenotypeHO' | 'dateOfCollection'>;

/** A signed notebook keeps its own. Before that, what the notebook does not say itself is its sample's. */
export function reportSubject({ subject, phenotype }: Workspace, sample?: SampleFacts): ReportSubject {
  return (
    subject ?? {
      patientSex: sample?.sex ?? 'Unknown',
      primaryDiagnosis: phenotype?.description || sample?.diagnosis || '',
      hpoTerms: phenotype?.hpoTerms?.length
        ? phenotype.hpoTerms
        : distinctTerms(sample?.phenotypeHO ?? []).map(termText),
      collectionDate: sample?.dateOfCollection?.slice(0, 10) ?? 'Unknown',
    }
  );
}
