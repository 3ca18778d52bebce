/*
 * Gives screens one method for each shared server operation and turns its arguments into a
 * request. Methods pair an endpoint declaration from `#shared/api/` with params, query and body
 * and hand it to `ApiHttp`, which adds the base address, headers and credentials and returns a
 * typed observable. Three take another way: `createAnalysis` goes through `makeSample` so that a
 * repeat makes no second sample, while `presignFile` and `fetchReferenceSequence` build the
 * address themselves. The service keeps no state of its own; ids of failed attempts are held by
 * `ApiHttp`.
 */
import { inject, Injectable } from '@angular/core';
import { catchError, map, type Observable } from 'rxjs';
import { getMe, logout } from '#shared/api/account';
import { generateResetLink, sendTestEmail } from '#shared/api/admin-tools';
import { findSamplesByTwoVariants, findSamplesByVariant } from '#shared/api/carriers';
import {
  decideDeviceRequest,
  cancelAccountConnect,
  getAccountConnectStatus,
  getDesktopEnvironment,
  getDeviceRequest,
  setDesktopEnvironment,
  startAccountConnect,
} from '#shared/api/devices';
import { autocompleteGenes, convertNotations, liftOverTexts } from '#shared/api/genes';
import { getReferenceSequence, getTranscriptDetails, getTranscriptStructure } from '#shared/api/genome';
import { getImpersonationStatus, startImpersonation, stopImpersonation } from '#shared/api/impersonation';
import { getOrganizationDetails, listMyOrganizations } from '#shared/api/organizations';
import { addressOf, type BodyOf } from '#shared/api/outgoing';
import * as edits from '#shared/api/sample-edits';
import * as files from '#shared/api/sample-files';
import { runSampleTask } from '#shared/api/jobs';
import { getQcReports, getSampleDetails, listSampleEvents, suggestSamples } from '#shared/api/samples';
import { adminResetPassword, resendConfirmation } from '#shared/api/sign-in';
import { ATTEMPT_HEADER, createAnalysis } from '#shared/api/submission';
import type { GenomeVersion, SampleTask } from '#shared/enumerations';
import type { GenomeBuild } from '#shared/local-import';
import { ApiHttp, failWithDecodedBody } from './api-http';
import type { GenomicRange, GenomicVariant } from '#shared/genome-records';
import type { CreateAnalysisRequest, FileCategory, SampleDetailsUpdate } from './sample-records';

/** The server may answer another range than was asked for: the sequence begins at this `start`. */
export interface ReferenceSequence extends GenomicRange {
  /**
   * The number in the `Content-Length` header, or 0 without one. It is not counted from
   * `sequence`, so the two can differ.
   */
  length: number;
  sequence: string;
}

type Id = string | number;

/**
 * For requests that go out without the session cookie: those to the desktop runtime and the gene
 * suggestions.
 */
const ANONYMOUS = { withCredentials: false };

/** The resources that screens of every area share. Nothing is sent before the caller subscribes. */
@Injectable({ providedIn: 'root' })
export class ApiService {
  private readonly http = inject(ApiHttp);

  // Samples and analyses

  samplesByVariant(variant: GenomicVariant) {
    return this.http.call(findSamplesByVariant, { body: variant });
  }

  samplesByTwoVariant(pair: { vpc1: GenomicVariant; vpc2: GenomicVariant }) {
    return this.http.call(findSamplesByTwoVariants, { body: pair });
  }

  samplesSuggest(q: string) {
    return this.http.call(suggestSamples, { query: { q } });
  }

  sampleDetails(id: Id) {
    return this.http.call(getSampleDetails, { query: { id: String(id) } });
  }

  sampleFiles(id: Id) {
    return this.http.call(files.listSampleFiles, { query: { id: String(id) } });
  }

  sampleDocuments(id: Id) {
    return this.http.call(files.listSampleDocuments, { query: { id: String(id) } });
  }

  editSample(body: BodyOf<typeof edits.editSample>) {
    return this.http.call(edits.editSample, { body });
  }

  /**
   * A repeat after a failure is recognised by the JSON text of the body, so it must have the same
   * values in the same order of keys. If no answer came at all (status 0), the caller gets an
   * `Error` with an explanation, and the `HttpErrorResponse` is its `cause`.
   */
  createAnalysis(body: CreateAnalysisRequest) {
    return this.http.makeSample(createAnalysis, body);
  }

  /**
   * The body goes out as given, so `{ assignment: null }` sends the null. The narrower methods
   * below leave such a field out.
   */
  patchAnalysis(id: Id, body: BodyOf<typeof edits.patchSample>) {
    return this.http.call(edits.patchSample, { params: { id }, body });
  }

  // `seen` is what the change replaces, as its sender saw it.

  patchAnalysisAssignment(id: Id, userId?: number | null, seen?: BodyOf<typeof edits.patchSampleAssignment>['seen']) {
    // Null and undefined both become undefined, which JSON leaves out: `patchAnalysisAssignment(7,
    // null)` sends "{}". `??` keeps a user id of 0, which `||` would drop.
    const body = { assignment: userId ?? undefined, seen };
    return this.http.call(edits.patchSampleAssignment, { params: { id }, body });
  }

  patchAnalysisReviewAssignment(
    id: Id,
    userId?: number | null,
    seen?: BodyOf<typeof edits.patchSampleReviewAssignment>['seen'],
  ) {
    // The same rule as for the assignment, under the field name `reviewAssignment`.
    const body = { reviewAssignment: userId ?? undefined, seen };
    return this.http.call(edits.patchSampleReviewAssignment, { params: { id }, body });
  }

  patchAnalysisPhenotype(id: Id, body: BodyOf<typeof edits.patchSamplePhenotype>) {
    return this.http.call(edits.patchSamplePhenotype, { params: { id }, body });
  }

  patchAnalysisLabels(
    id: Id,
    labels?: readonly string[] | null,
    seen?: BodyOf<typeof edits.patchSampleLabels>['seen'],
  ) {
    // An empty list is sent as an empty list; only null or undefined leaves `labels` out of the
    // body.
    return this.http.call(edits.patchSampleLabels, { params: { id }, body: { labels: labels ?? undefined, seen } });
  }

  patchAnalysisDetails(id: Id, body: SampleDetailsUpdate) {
    return this.http.call(edits.patchSampleDetails, { params: { id }, body });
  }

  /**
   * Runs whichever `sampleTask` it is given, not just a new annotation. The choice travels in the
   * query, and the body is an empty object.
   */
  sampleTaskReannotate(sampleId: Id, sampleTask: SampleTask) {
    return this.http.call(runSampleTask, { query: { sampleId: String(sampleId), sampleTask }, body: {} });
  }

  getQcReportsForSample(id: Id) {
    return this.http.call(getQcReports, { params: { id } });
  }

  // Files

  analysisFiles(id: Id) {
    return this.http.call(files.listAnalysisFiles, { query: { id: String(id) } });
  }

  browseAnalysisResultFiles(id: Id, folder?: string) {
    // `||` treats an empty folder like a missing one, so `browseAnalysisResultFiles(7, '')` asks
    // for `browse?id=7` with no `path`.
    return this.http.call(files.browseResultFiles, { query: { id: String(id), path: folder || undefined } });
  }

  /** A file's index is asked for as its location followed by ".bai", ".crai", ".tbi" or ".csi". */
  presignFile(sampleId: Id, category: FileCategory, location: string, rawId?: Id) {
    // An input file that was opened in place has no raw id, and needs none.
    const address =
      category === 'result' || rawId === undefined
        ? addressOf(files.presignResultFile, { params: { sampleId, location } })
        : addressOf(files.presignInputFile, { params: { sampleId, rawId, location } });
    // `addressOf` has already encoded the location segment by segment: "qc/a #1.txt" becomes
    // `qc/a%20%231.txt`, and a ".." segment throws before anything is sent. As `post` takes a
    // plain address, the answer's type has to be named here and isn't derived from the endpoint.
    return this.http.post<files.SignedAddress>(address, null);
  }

  listArtFiles(sampleId: Id) {
    return this.http.call(files.listArtFiles, { params: { sampleId } });
  }

  downloadArtFile(sampleId: Id, name: string) {
    return this.http.call(files.downloadArtFile, { params: { sampleId, name } });
  }

  removeInputFile(rawId: Id) {
    return this.http.call(files.removeInputFile, { params: { rawId } });
  }

  // Activity and organisations

  events({ sample, coarseOnly }: { sample?: Id | null; coarseOnly?: boolean }) {
    // The two fields differ when empty. Without a sample, `sample=` is still sent with no value,
    // while a false `coarseOnly` is left out of the query.
    const query = { sample: String(sample ?? ''), coarseOnly: coarseOnly || undefined };
    return this.http.call(listSampleEvents, { query });
  }

  /** A second try has the same `attempt`, and stores the event once. */
  addEvent(body: BodyOf<typeof edits.addSampleEvent>, attempt: string = crypto.randomUUID()) {
    // Nothing remembers the id here, unlike in `createAnalysis`. The default makes a new one at
    // each call, so a caller that wants to try again has to make the id itself and pass it both
    // times.
    return this.http.call(edits.addSampleEvent, { body, headers: { [ATTEMPT_HEADER]: attempt } });
  }

  myOrganizations() {
    return this.http.call(listMyOrganizations);
  }

  organizationDetails(id: Id) {
    return this.http.call(getOrganizationDetails, { params: { id } });
  }

  // Session, accounts and administration

  getMe() {
    // Inside a method the bare name is the imported endpoint, not this method, which is reached
    // only through `this`. The same holds for `logout`, the impersonation calls and others that
    // share a name with their endpoint.
    return this.http.call(getMe);
  }

  logout() {
    return this.http.call(logout);
  }

  resendConfirmEmail() {
    return this.http.call(resendConfirmation);
  }

  getImpersonationStatus() {
    return this.http.call(getImpersonationStatus);
  }

  startImpersonation(body: BodyOf<typeof startImpersonation>) {
    return this.http.call(startImpersonation, { body });
  }

  stopImpersonation() {
    return this.http.call(stopImpersonation);
  }

  generateAdminPasswordResetLink(body: BodyOf<typeof generateResetLink>) {
    return this.http.call(generateResetLink, { body });
  }

  adminResetPassword(body: BodyOf<typeof adminResetPassword>) {
    return this.http.call(adminResetPassword, { body });
  }

  sendTestEmail(body: BodyOf<typeof sendTestEmail>) {
    return this.http.call(sendTestEmail, { body });
  }

  getDeviceAuthorizeDetails(userCode: string) {
    // The query parameter is spelled `user_code`, while the decision below sends `userCode` in its
    // body.
    return this.http.call(getDeviceRequest, { query: { user_code: userCode } });
  }

  decideDeviceAuthorize(decision: { userCode: string; approve: boolean }) {
    return this.http.call(decideDeviceRequest, { body: decision });
  }

  // The desktop runtime

  startDesktopAccountConnect() {
    return this.http.call(startAccountConnect, ANONYMOUS);
  }

  getDesktopAccountConnectStatus() {
    return this.http.call(getAccountConnectStatus, ANONYMOUS);
  }

  cancelDesktopAccountConnect() {
    return this.http.call(cancelAccountConnect, ANONYMOUS);
  }

  getDesktopEnvironment() {
    return this.http.call(getDesktopEnvironment, ANONYMOUS);
  }

  updateDesktopHost(request: { host: string }) {
    // Spreading `ANONYMOUS` adds its option next to the body and leaves the shared constant
    // unchanged.
    return this.http.call(setDesktopEnvironment, { body: request, ...ANONYMOUS });
  }

  // Genes, transcripts, sequence and conversion

  geneAutocomplete(query: string, maxResults = 10) {
    return this.http.call(autocompleteGenes, { query: { query, maxResults }, ...ANONYMOUS });
  }

  /**
   * Without a `genome` the request asks for hg38, so a screen that shows another genome must pass
   * it on. The same default holds for the viewer and the reference sequence.
   */
  transcriptDetalis(transcript: string, genome: GenomeVersion = 'hg38') {
    return this.http.call(getTranscriptDetails, { query: { transcript, genome } });
  }

  transcriptDetalisViewer(
    transcript: string,
    includeDnaSequence: boolean,
    includeSequences: boolean,
    genome: GenomeVersion = 'hg38',
  ) {
    const query = { transcript, genome, includeSequences, includeDnaSequence };
    return this.http.call(getTranscriptStructure, { query });
  }

  fetchReferenceSequence(
    chr: string,
    start: number,
    end: number,
    genome: GenomeVersion = 'hg38',
  ): Observable<ReferenceSequence> {
    // Goes through `getText` because the range stands in the response headers, which `call`
    // doesn't hand on. `getText` doesn't decode failures either, so `failWithDecodedBody` is added
    // here to turn an error text that holds JSON back into an object.
    return this.http.getText(addressOf(getReferenceSequence, { query: { chr, start, end, genome } })).pipe(
      catchError(failWithDecodedBody),
      map(({ headers, body }) => {
        // `||` falls back for a missing header and for an empty one. A header that doesn't begin
        // with a number gives NaN and not the fallback.
        const integer = (header: string, otherwise: number) =>
          Number.parseInt(headers.get(header) || `${otherwise}`, 10);
        return {
          chr: headers.get('X-Chr') || chr,
          start: integer('X-Start', start),
          end: integer('X-End', end),
          length: integer('Content-Length', 0),
          sequence: body ?? '',
        };
      }),
    );
  }

  liftoverMultiple(lines: readonly string[], from: GenomeBuild, dest: GenomeBuild) {
    return this.http.call(liftOverTexts, { query: { from, dest }, body: lines });
  }

  /**
   * With `genome` or `databaseId` undefined, that parameter is left out of the query; no default
   * genome is filled in here.
   */
  hgvsMultiple(lines: readonly string[], genome?: GenomeVersion, databaseId?: string) {
    return this.http.call(convertNotations, { query: { genome, databaseId }, body: lines });
  }
}
