/*
 * Asks for the same known pathogenic variants through each way in and demands that the answers
 * agree. The answers for the annotated table and the uploaded VCF are gathered once for the whole
 * list, then matched to the variants by index, so both must keep the order of the input. The
 * search result serves as the page against which the others are held, after its own gene and
 * ClinVar number have been checked. All requests go to one backend, which is closed after the
 * tests.
 */
import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { setTimeout } from 'node:timers/promises';
import { getClassification } from '#shared/api/acmg';
import { annotateImport, getAnnotationJob } from '#shared/api/annotations';
import { listClinvarByTranscript } from '#shared/api/genes';
import { annotateUploadedVcf } from '#shared/api/tools';
import { annotateVariants, searchVariant } from '#shared/api/variants';
import type { VariantClassification } from '#shared/acmg';
import type { GenomicVariant } from '#shared/genome-records';
import { variantText } from '#shared/variant-text';
import { startTestBackend } from '../backend.fixture.ts';
import { openImport } from '../files/imports/open-import.fixture.ts';
import { pathogenicVariants } from '../genes/clinvar.ts';

const backend = await startTestBackend();
after(backend.close);

/** As far as a door tells it. */
type Answer = Partial<Record<'gene' | 'name' | 'consequence' | 'criteria' | 'clinvar', string>>;

/** Each lies in another gene too, or in front of its own. */
const NAMED_BY = new Map(
  Object.entries({
    '1-74492217-G-A': 'TNNI3K',
    '1-244842061-G-C': 'COX20',
    '2-121530930-G-A': 'RNU4ATAC',
    '5-1295113-G-A': 'TERT',
    '12-6943843-C-G': 'RNU7-1',
    '12-120978486-A-C': 'HNF1A',
    '13-38349764-TTCA-T': 'UFM1',
    '13-48303715-G-A': 'RB1',
    '17-8173550-C-G': 'SNORD118',
    'X-18644531-G-C': 'RS1',
  }),
);

async function knownVariants() {
  const all = await pathogenicVariants();
  // Every 850th variant gives a spread over the whole list at a bearable cost; the ones named
  // above are added wherever they stand.
  return all.filter((variant, index) => index % 850 === 0 || NAMED_BY.has(variantText(variant)));
}

/**
 * Lists are joined by bare commas here, and the other answers are brought to the same form before
 * they are compared.
 */
function judgement({ classification, transcriptDetails }: VariantClassification): Answer {
  const { geneName, hgvsCoding, effectTypes } = transcriptDetails;
  return { gene: geneName, name: hgvsCoding, consequence: effectTypes?.join(), criteria: classification.join() };
}

/**
 * The "chr" in front of each record is also what `inUploadedVcf` tells records from header lines
 * by.
 */
const vcfOf = (variants: readonly GenomicVariant[]) =>
  [
    '##fileformat=VCFv4.2',
    '##reference=GRCh38',
    '#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO',
    ...variants.map(({ chr, pos, ref, alt }) => `chr${chr}\t${pos}\t.\t${ref}\t${alt}\t.\t.\t.`),
    '',
  ].join('\n');

async function inAnnotatedTable(variants: readonly GenomicVariant[]): Promise<Answer[]> {
  const path = join(backend.filesDir, 'known.vcf');
  writeFileSync(path, vcfOf(variants));
  const file = await openImport(backend, path);
  // The import has to be finished before its rows can be annotated.
  await file.settled();
  const sources = [
    { sourceId: 'genes', columns: ['gene_symbol'] },
    { sourceId: 'clinvar', columns: ['clinvar_id'] },
  ];
  let job = await backend.call(annotateImport, { params: { id: file.sourceId }, body: { sources } });
  // Any state but RUNNING ends the wait, a failed job's too; the comparison of the rows then shows
  // whether the values arrived.
  while (job.state === 'RUNNING') {
    await setTimeout(20);
    job = await backend.call(getAnnotationJob, { params: { id: job.jobId } });
  }
  return (await file.rows()).map((row) => ({
    gene: String(row['gene_symbol']),
    clinvar: String(row['clinvar_id']),
  }));
}

async function inUploadedVcf(variants: readonly GenomicVariant[]): Promise<Answer[]> {
  const response = await backend.attempt(annotateUploadedVcf, { body: { file: new Blob([vcfOf(variants)]) } });
  const records = (await response.text()).split('\n').filter((line) => line.startsWith('chr'));
  // In INFO the criteria are parted by "|", so "PVS1|PM2" is read as "PVS1,PM2". A missing key
  // gives an empty text, which equals the criteria of a page that has none.
  return records.map((record) => ({
    criteria: /ACMG_CRITERIA=([^;]*)/.exec(record)?.[1]?.replaceAll('|', ',') ?? '',
    clinvar: /CLINVAR_ID=(\d+)/.exec(record)?.[1] ?? '',
  }));
}

test('a known variant has one gene, name, consequence, verdict and ClinVar record, wherever one asks', async () => {
  const variants = await knownVariants();
  const [inTable, inVcf] = [await inAnnotatedTable(variants), await inUploadedVcf(variants)];
  const { variants: flat } = await backend.call(annotateVariants, { body: variants });

  for (const [index, variant] of variants.entries()) {
    const { chr, pos, ref, alt, geneSymbol = '', clinvarId } = variant;
    const text = variantText(variant);
    const { details } = await backend.call(searchVariant, { query: { q: text } });
    const onPage = {
      ...(details?.classification && judgement(details.classification)),
      clinvar: details?.clinvarRaw?.variationId?.toString(),
    };
    // The gene in `NAMED_BY` goes before ClinVar's own symbol, for places where several genes
    // could be named.
    assert.deepEqual([onPage.gene, onPage.clinvar], [NAMED_BY.get(text) ?? geneSymbol, clinvarId], text);

    const judged = await backend.call(getClassification, { query: { chr, pos, ref, alt } });
    // A variant absent from the list yields undefined fields, which differ from the page's texts
    // and so fail the test.
    const { gene, hgvsc: name, consequence, clinvar_id: clinvar } = flat[index] ?? {};
    const answers: Record<string, Answer | undefined> = {
      'the annotated table': inTable[index],
      'the uploaded VCF': inVcf[index],
      'the public list': { gene, name, consequence: consequence?.replaceAll(', ', ','), clinvar },
      'the public classification': judgement(judged),
    };
    // Only the keys that an answer has are compared: the uploaded VCF is held to criteria and
    // ClinVar number, the table to gene and ClinVar number.
    for (const [door, answer] of Object.entries(answers))
      assert.partialDeepStrictEqual(onPage, answer, `${text} in ${door}`);
    // Asked by ClinVar's symbol, not the one from `NAMED_BY`, since the record has to turn up
    // under the gene that ClinVar gives it.
    const ofGene = await backend.call(listClinvarByTranscript, { query: { transcript: geneSymbol } });
    assert.ok(
      ofGene.some(({ variationId }) => variationId === clinvarId),
      `${text} on the page of ${geneSymbol}`,
    );
  }
});
