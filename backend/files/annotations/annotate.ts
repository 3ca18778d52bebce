/*
 * Adds columns from reference sources to an imported VCF or BCF, one layer for each source.
 * Annotating in full waits until the import has loaded and then adds the layers in turn; a single
 * layer can also be added with chosen columns. Each layer checks anew that the file may be
 * annotated, then gives the import a query that joins its rows with the reference tables.
 * Refusals, aborts and failed loads all surface as thrown errors.
 */
import { once } from 'node:events';
import { annotationObjection } from '#shared/annotation-objection';
import type { ColumnConfigEntry } from '#shared/table-database';
import type { BrowserData } from '../../genes/browser-data/browser-data.ts';
import { HttpError } from '../../http/http-error.ts';
import { plainFailure } from '../../http/plain-failure.ts';
import { ROW_NUMBER, rowColumns, withUniqueNames } from '../../tables/columns.ts';
import { mateSql } from '../../tables/place-sql.ts';
import { quoteName } from '../../tables/sql.ts';
import { FileFault } from '../compression/source-file.ts';
import type { FileImport } from '../imports/file-import.ts';
import { OpenedVcf } from '../vcf/opened-vcf.ts';
import { ANNOTATION_SOURCES, type AnnotationSource } from './annotation-sources.ts';
import type { ReferenceTables } from './reference-tables.ts';

export interface Choice {
  source: AnnotationSource;
  /**
   * May be a part of what the source offers; `annotateFully` passes all of it.
   */
  columns: ColumnConfigEntry[];
}

export interface AnnotationTools {
  referenceTables: ReferenceTables;
  browserData: BrowserData;
}

/** Loads the whole file if need be, and adds every column of every source. */
export async function annotateFully(tools: AnnotationTools, vcf: FileImport, signal: AbortSignal): Promise<void> {
  // Its alleles may show the genome that its header does not name.
  if (!vcf.opened.details?.genomeBuildAssumed) annotatableFile(vcf);
  // An abort that has already happened fires no further event, so `once` below would not notice
  // it.
  signal.throwIfAborted();
  vcf.materialize();
  // `once` resolves on an abort rather than rejecting, so the race ends in the same way for both
  // outcomes, and the checks that follow must tell them apart.
  await Promise.race([vcf.idle(), once(signal, 'abort')]);
  signal.throwIfAborted();
  // The import has a signal of its own, apart from the caller's. Being idle is not taken as
  // success either: a load that failed must not be annotated.
  vcf.signal.throwIfAborted();
  if (vcf.loadFailure) throw new FileFault(vcf.loadFailure);
  // One after another, because each layer makes its column names unique against the layers that
  // are already there.
  for (const source of ANNOTATION_SOURCES) await addLayer(tools, vcf, { source, columns: source.columns }, signal);
}

/** For the user. What is not a refusal is also logged. */
export function annotationFailureText(reason: unknown): string {
  if (!(reason instanceof HttpError)) console.error('Annotating failed:', reason);
  return plainFailure(reason).message;
}

/**
 * Throws 400 for another kind of file, and 409 with the reason if the file's details speak against
 * annotating it. Missing details are judged as empty ones.
 */
export function annotatableFile({ opened }: FileImport): OpenedVcf {
  if (!(opened instanceof OpenedVcf)) throw new HttpError(400, 'Only a VCF or BCF can be annotated.');
  const objection = annotationObjection(opened.details ?? {});
  if (objection) throw new HttpError(409, objection);
  return opened;
}

export async function addLayer(
  { referenceTables, browserData }: AnnotationTools,
  vcf: FileImport,
  { source, columns }: Choice,
  signal = vcf.signal,
): Promise<void> {
  // The user may have chosen another genome since the layer before.
  const file = annotatableFile(vcf);
  // The source's own earlier layer is left out, so that its columns keep their names when it is
  // added again instead of clashing with themselves.
  const otherLayers = vcf.layers.filter(({ id }) => id !== source.sourceId);
  const added = withUniqueNames(columns, [...file.config.columns, ...otherLayers.flatMap((layer) => layer.columns)]);

  // Serves for the old and the new names alike, because `renamed(...)` below assigns names by
  // position: the third selected column gets the third new name. The row number therefore stands
  // first in both lists.
  const list = (named: ColumnConfigEntry[]) =>
    [ROW_NUMBER, ...rowColumns(named).map(({ name }) => quoteName(name))].join();
  await referenceTables.use(source.reference, await browserData.sequenceIfUsable(), signal, (reference) => {
    // The import supplies `rows`, so this only builds the text of a query. The inner join yields
    // the source's own column names, and the outer SELECT picks the chosen ones and renames them.
    const select = (rows: string) => {
      const joined = source.join({ rows, reference }, { ...file.rows.spanSql, mate: mateSql(file.config.columns) });
      return `FROM (SELECT ${list(columns)} FROM (${joined})) AS renamed(${list(added)})`;
    };
    return vcf.addLayer(source.sourceId, added, select, signal);
  });
}
