// What the submission form holds, and what is made of it.
import type { ClinvarQuickSubmissionRequest, ClinvarSubmissionResponse } from '#shared/api/tools';
import { utcDay } from '#shared/calendar-date';
import { mainChromosome, NUCLEAR_CHROMOSOMES } from '#shared/genome-build';
import { isRecord } from '#shared/json';

export type VariantMode = 'hgvs' | 'coords';

/**
 * The mitochondrial chromosome is appended as M, the same name that formFor yields for an address
 * with MT.
 */
export const CHROMOSOMES = [...NUCLEAR_CHROMOSOMES, 'M'];

/** What an address says of the variant. */
export interface GivenVariant {
  chr?: string;
  pos?: string;
  ref?: string;
  alt?: string;
  gene?: string;
}

/**
 * Derived from what formFor returns, so a field added there becomes part of the type. The casts
 * inside formFor matter for this reason: without them, null and the empty string would be inferred
 * too narrowly.
 */
export type ClinvarForm = ReturnType<typeof formFor>;

type Assembly = NonNullable<ClinvarQuickSubmissionRequest['assembly']>;
type ConditionDb = NonNullable<ClinvarQuickSubmissionRequest['conditionDb']>;

export function formFor({ chr, pos, ref = '', alt = '', gene = '' }: GivenVariant, now = Date.now()) {
  // A missing position gives NaN and an empty one gives 0; both fail the test below and become
  // null, as do fractions and negative numbers.
  const position = Number(pos);
  return {
    hgvs: '',
    gene: { symbol: gene },
    chromosomeCoordinates: {
      assembly: 'GRCh38' as Assembly,
      // One that there is not must be chosen anew: the first would be another variant.
      chromosome: chr ? (mainChromosome(chr) ?? '') : '1',
      start: Number.isSafeInteger(position) && position > 0 ? position : (null as number | null),
      stop: null as number | null,
      referenceAllele: ref,
      alternateAllele: alt,
    },
    condition: { name: '', db: '' as ConditionDb | '', id: '' },
    classification: { description: '', dateLastEvaluated: utcDay(now), comment: '' },
    observation: { alleleOrigin: 'germline', affectedStatus: 'yes', collectionMethod: 'clinical testing' },
  };
}

export function isFormValid(form: ClinvarForm, mode: VariantMode): boolean {
  const { chromosome, start } = form.chromosomeCoordinates;
  // Each mode looks at its own fields alone. In coordinate mode, a start of null or 0 and an empty
  // chromosome count as missing; the stop and the alleles are not required.
  const hasVariant = mode === 'hgvs' ? form.hgvs : chromosome && start;
  return Boolean(
    hasVariant &&
    form.condition.name &&
    form.classification.description &&
    Object.values(form.observation).every(Boolean),
  );
}

/** The last base of the reference allele. */
export function lastBase({ start, referenceAllele }: ClinvarForm['chromosomeCoordinates']): number | undefined {
  // The start itself is the first base, so one is taken off the length: 117559590 with ATCT gives
  // 117559593. The lower limit of 0 keeps an empty allele at the start instead of one base before
  // it.
  return start === null ? undefined : start + Math.max(referenceAllele.trim().length - 1, 0);
}

export function submissionSummary(form: ClinvarForm, mode: VariantMode) {
  const { assembly, chromosome, start, referenceAllele, alternateAllele } = form.chromosomeCoordinates;
  // The change is shown when both alleles are present; with one missing, the summary names the
  // position alone.
  const change = referenceAllele && alternateAllele ? ` ${referenceAllele}>${alternateAllele}` : '';
  const { name, db, id } = form.condition;
  const { description, dateLastEvaluated, comment } = form.classification;
  return {
    variant: mode === 'hgvs' ? form.hgvs : `chr${chromosome}:${start ?? ''}${change} (${assembly})`,
    gene: form.gene.symbol,
    condition: db && id ? `${db}:${id}` : name,
    significance: description,
    dateLastEvaluated,
    evidence: comment,
    ...form.observation,
  };
}

/**
 * Builds the request from the form. With isStopDisabled the stop is derived from the reference
 * allele, whatever the form holds; otherwise an entered stop comes first and the derived one fills
 * a null.
 */
export function quickSubmission(
  form: ClinvarForm,
  mode: VariantMode,
  isStopDisabled: boolean,
  sending: Pick<ClinvarQuickSubmissionRequest, 'apiKey' | 'dryRun' | 'testEndpoint'>,
): ClinvarQuickSubmissionRequest {
  const { start, stop, ...coordinates } = form.chromosomeCoordinates;
  const place = {
    assembly: coordinates.assembly,
    chromosome: coordinates.chromosome,
    start: start ?? undefined,
    stop: isStopDisabled ? lastBase(form.chromosomeCoordinates) : (stop ?? lastBase(form.chromosomeCoordinates)),
    referenceAllele: coordinates.referenceAllele,
    alternateAllele: coordinates.alternateAllele,
  };
  const { condition, classification } = form;
  // Either the expression or the place goes in, never both, so values left over from the other
  // mode are not sent. Optional texts that are empty become undefined and vanish from the JSON,
  // while an empty significance stays as an empty string.
  return {
    ...(mode === 'hgvs' ? { hgvs: form.hgvs } : place),
    geneSymbol: form.gene.symbol || undefined,
    conditionName: condition.name || undefined,
    conditionDb: condition.db || undefined,
    conditionId: condition.id || undefined,
    significance: classification.description,
    dateLastEvaluated: classification.dateLastEvaluated || undefined,
    comment: classification.comment || undefined,
    ...form.observation,
    ...sending,
  };
}

export function outcomeText({ statusCode, id, message, details }: ClinvarSubmissionResponse): string {
  // The id line exists only if there is an id. The details stand in when message is null or
  // undefined, not when it is an empty string.
  const lines = [`Status ${statusCode ?? ''}`, ...(id ? [`Submission ID: ${id}`] : []), message ?? details ?? ''];
  return lines.join('\n').trim();
}

/** Never an advice to try again: the submission may have arrived. */
export function failedRequestText(failure: unknown): string {
  const { error, message } = isRecord(failure) ? failure : {};
  const body = isRecord(error) ? error : {};
  // Takes the first of these that is a string: the detail of the response body, its message, then
  // the message of the failure itself. A detail that is a list or an object is passed over.
  const told = [body['detail'], body['message'], message].find((text) => typeof text === 'string');
  return `Error: ${told ?? 'Submission failed.'}`;
}
