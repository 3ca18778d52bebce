// Sends one classification to ClinVar's submission interface. The key is passed on, and kept and logged nowhere.
import type { ClinvarQuickSubmissionRequest, ClinvarSubmissionResponse } from '#shared/api/tools';
import { buildOfName } from '#shared/genome-build';
import { isRecord, parseJson } from '#shared/json';

/**
 * submit reads these on each call. criteria may be digits alone, digits behind "PMID:", or an
 * address, and submissionContent tells them apart by their form.
 */
export interface ClinvarSettings {
  /**
   * Origin only: submit joins an absolute path to it, so a path given here would be dropped.
   */
  url: string;
  /** A PubMed id or an address. */
  criteria: string;
  /**
   * Covers the whole exchange, as the answer's text is read under the same signal.
   */
  timeoutMs: number;
}

export const CLINVAR_DEFAULTS: ClinvarSettings = {
  url: 'https://submit.ncbi.nlm.nih.gov',
  // Richards et al., 2015: the ACMG/AMP guideline.
  criteria: '25741868',
  timeoutMs: 60_000,
};

/**
 * Inclusive and for each allele by itself: 50 bases pass, 51 do not.
 */
const LONGEST_ALLELE = 50;
const RECEIVED =
  'ClinVar has received this and will now check it, which can take some hours. Note the submission ID, and look into ClinVar’s Submission Portal for the outcome: it may still refuse it.';
const TESTED = 'This was a test: nothing will be published.';
const IN_FORM =
  'The form of the submission is right. Nothing was submitted, and ClinVar did not check the variant and the condition.';
const UNCERTAIN =
  'The submission may have arrived all the same: look into ClinVar’s Submission Portal before you send it again.';

export class ClinvarSubmissions {
  private readonly settings: ClinvarSettings;

  constructor(settings: ClinvarSettings) {
    this.settings = settings;
  }

  /**
   * Does not reject when the exchange with ClinVar fails: a problem found beforehand, a refusal
   * and a broken connection all come back as success false with a message. Nothing is sent until
   * problemOf has found no fault.
   */
  async submit(request: ClinvarQuickSubmissionRequest): Promise<ClinvarSubmissionResponse> {
    const problem = problemOf(request);
    if (problem) return { success: false, message: problem };
    const { apiKey, dryRun, testEndpoint } = request;
    const { url, criteria, timeoutMs } = this.settings;
    // With both flags set this gives "/apitest/v1/submissions/?dry-run=true". The two are
    // independent, so a dry run can go to either endpoint.
    const path = `/${testEndpoint ? 'apitest' : 'api'}/v1/submissions/${dryRun ? '?dry-run=true' : ''}`;
    const data = { content: submissionContent(request, criteria) };
    try {
      const response = await fetch(new URL(path, url), {
        method: 'POST',
        headers: { 'Content-Type': 'application/json', 'SP-API-KEY': apiKey.trim() },
        body: JSON.stringify({ actions: [{ type: 'AddData', targetDb: 'clinvar', data }] }),
        // The key must not follow to another address.
        redirect: 'manual',
        signal: AbortSignal.timeout(timeoutMs),
      });
      // The text is awaited inside the try, so a connection that breaks while the answer is being
      // read also ends in failureOf. A redirect is not followed and its status lies outside 200 to
      // 299, so outcomeOf reports it as a failure.
      return outcomeOf(response.status, parseJson(await response.text()), request);
    } catch (error) {
      return { success: false, message: failureOf(error, dryRun) };
    }
  }
}

/**
 * Returns the sentence to show, or undefined if the request may be sent. variantOf relies on this
 * having run: it does not check the coordinates again.
 */
function problemOf({ hgvs, start, apiKey, ...coordinates }: ClinvarQuickSubmissionRequest): string | undefined {
  // An empty key fails here too. A character that a header cannot carry would otherwise make fetch
  // throw, and failureOf would then wrongly speak of a broken connection.
  if (!/^[\x21-\x7e]+$/.test(apiKey.trim())) return 'The SP-API-KEY holds characters that no key has. Copy it again.';
  // A name wins over coordinates, which then go unchecked, because variantOf leaves them out.
  if (hgvs?.trim()) return undefined;
  const { assembly, chromosome, referenceAllele = '', alternateAllele = '' } = coordinates;
  // Positions count from 1, so a start of 0 is treated as missing.
  if (!assembly || !chromosome || !start) return 'Give the variant as an HGVS expression, or its chromosome and start.';
  const alleles = [referenceAllele, alternateAllele].map((allele) => allele.trim());
  // An absent allele has become an empty string and fails the pattern, as "-" does. Lower case
  // passes, since variantOf raises it before sending.
  if (alleles.every((allele) => /^[ACGTN]+$/i.test(allele) && allele.length <= LONGEST_ALLELE)) return undefined;
  return `ClinVar takes coordinates only with the bases of both alleles, at most ${LONGEST_ALLELE} each. Use an HGVS expression for this variant.`;
}

function submissionContent(request: ClinvarQuickSubmissionRequest, criteria: string) {
  const { geneSymbol, significance, dateLastEvaluated, comment, alleleOrigin, affectedStatus, collectionMethod } =
    request;
  // JSON.stringify drops keys that are undefined, so without a symbol the variant has no gene
  // entry at all. The other optional fields rely on the same.
  const gene = geneSymbol ? [{ symbol: geneSymbol }] : undefined;
  return {
    assertionCriteria: /^(PMID:)?\d+$/.test(criteria) ? { db: 'PubMed', id: criteria } : { url: criteria },
    clinvarSubmissionReleaseStatus: 'public',
    germlineSubmission: [
      {
        recordStatus: 'novel',
        submittedAssembly: assemblyOfName(request.hgvs),
        variantSet: { variant: [{ ...variantOf(request), gene }] },
        conditionSet: { condition: [conditionOf(request)] },
        germlineClassification: { germlineClassificationDescription: significance, dateLastEvaluated, comment },
        observedIn: [{ alleleOrigin, affectedStatus, collectionMethod }],
      },
    ],
  };
}

/** Asked for beside a name alone. Coordinates have their own. */
function assemblyOfName(hgvs = ''): string | undefined {
  // An intron's name has the transcript behind the chromosome: "NC_000007.14(NM_000492.4):c.1393-1G>A".
  const [accession = ''] = hgvs.trim().split(/[:(]/);
  // For the name above, the split leaves "NC_000007.14", the sequence that decides the build. A
  // name without a bracket is cut at its colon.
  const build = buildOfName(accession);
  if (!accession) return undefined;
  // A named sequence that buildOfName puts on neither build still gets a value here. Undefined is
  // kept for requests without a name.
  return build === 'hg38' ? 'GRCh38' : build === 'hg19' ? 'GRCh37' : 'not applicable';
}

function variantOf({ hgvs, assembly, chromosome, start, stop, ...alleles }: ClinvarQuickSubmissionRequest) {
  if (hgvs?.trim()) return { hgvs: hgvs.trim() };
  // Trimmed as problemOf trimmed them for its check, so what is sent is what was measured.
  const [referenceAllele, alternateAllele] = [alleles.referenceAllele, alleles.alternateAllele].map((allele) =>
    allele?.trim().toUpperCase(),
  );
  // The mitochondrial chromosome is written "MT" in the submission.
  const place = { assembly, chromosome: chromosome === 'M' ? 'MT' : chromosome, start, stop };
  return { chromosomeCoordinates: { ...place, referenceAllele, alternateAllele } };
}

/** ClinVar refuses one that has both an identifier and a name. */
function conditionOf({ conditionDb: db, conditionId = '', conditionName }: ClinvarQuickSubmissionRequest) {
  const id = conditionId.trim();
  // Half an identifier is of no use, so a database without an id, or an id without a database,
  // falls back to the name.
  if (!db || !id) return { name: conditionName };
  // Turns "OMIM:123456", "MIM 123456" and "#123456" into "123456". Unless exactly six digits end
  // the text, the id stays as it was typed.
  if (db === 'OMIM') return { db, id: id.replace(/^\W*(O?MIM)?\W*(?=\d{6}$)/i, '') };
  // "123", "orpha123" and "ORPHA:123" all become "ORPHA123". An id with no digit at that place is
  // left alone.
  return { db, id: db === 'Orphanet' ? id.replace(/^(ORPHA:?)?(?=\d)/i, 'ORPHA') : id };
}

/** Only by its kind: its own words may quote a header. */
function failureOf(error: unknown, dryRun: boolean): string {
  const { name, cause } = error instanceof Error ? error : {};
  // Node's fetch throws a general TypeError and keeps the network's error code in its cause.
  const code = isRecord(cause) ? String(cause['code']) : '';
  // These codes mean that no connection came about, so sending again cannot submit twice. A code
  // such as ECONNRESET is left out because the request may have arrived before it.
  if (/^(ECONNREFUSED|ENOTFOUND|EAI_AGAIN|ENETUNREACH|EHOSTUNREACH)$/.test(code))
    return 'ClinVar could not be reached, so nothing was sent. Please try again later.';
  const what = name === 'TimeoutError' ? 'ClinVar did not answer in time.' : 'The connection to ClinVar broke off.';
  // A dry run submits nothing and can simply be repeated. After a real one the user has to look
  // first.
  return `${what} ${dryRun ? 'Please try again later.' : UNCERTAIN}`;
}

function outcomeOf(
  statusCode: number,
  body: unknown,
  { dryRun, testEndpoint }: ClinvarQuickSubmissionRequest,
): ClinvarSubmissionResponse {
  // What is left in reasons besides the id and the message is ClinVar's detail on a refusal.
  const { id, message, ...reasons } = isRecord(body) ? body : {};
  const told = typeof message === 'string' ? message : undefined;
  const hasId = typeof id === 'string' || typeof id === 'number';
  const answer = { statusCode, id: hasId ? String(id) : undefined };
  if (statusCode < 200 || statusCode > 299) {
    // The cut at 5000 characters may fall inside the JSON, so this text is for reading and not for
    // parsing.
    const written = (what: object) => JSON.stringify(what, null, 2).slice(0, 5000);
    const details = isRecord(body) ? written(body) : 'ClinVar refused this and gave no reason.';
    // The page shows the details only where there is no message.
    const hasReasons = told !== undefined && Object.keys(reasons).length > 0;
    // An answer with a message and an errors list gives the message, a line break and the list as
    // JSON. With a message alone nothing is appended.
    return { success: false, ...answer, message: hasReasons ? `${told}\n${written(reasons)}` : told, details };
  }
  // A dry run may be answered with 204 and no body, so no id is asked of it. It is tested before
  // hasId, so that a dry run never reads as received.
  const isInForm = dryRun && (statusCode === 204 || isRecord(body));
  if (isInForm || hasId) {
    const outcome = isInForm ? IN_FORM : testEndpoint ? TESTED : RECEIVED;
    return { success: true, ...answer, message: told ? `${told}\n${outcome}` : outcome };
  }
  // A success status without an id: the submission may exist, and the user has no number to find
  // it by.
  return { success: false, ...answer, message: `ClinVar’s answer could not be understood. ${UNCERTAIN}` };
}
