// Small files as pipelines write them, and what a geneticist expects of a filter on each. Rows are named by position.
import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import type { Operator } from '#shared/enumerations';
import type { ConditionValue, StructuredQuery } from '#shared/query-model';
import type { DistinctValues } from '#shared/table-database';
import { startTestBackend } from '../backend.fixture.ts';
import { openImport } from '../files/imports/open-import.fixture.ts';
import { COLUMN_TEMPLATES } from './column-templates.ts';

/**
 * One backend serves all examples. Each of them writes its own file into its directory and queries
 * only the table opened from that file.
 */
const backend = await startTestBackend();
after(() => backend.close());

/**
 * A small VCF file together with the answers expected of it. vcfText makes the file of info,
 * samples and lines; the loop at the end runs filters, sorts and picked against the opened table,
 * in that order.
 */
interface Example {
  /** Each INFO field as "ID Number Type Description". */
  info?: string[];
  /**
   * Names of the sample columns. When they are given, each line must go on after INFO with a
   * FORMAT field and one call for each sample.
   */
  samples?: string[];
  /** CHROM, POS, ID, REF, ALT, QUAL, FILTER and INFO, between blanks. */
  lines: string[];
  /**
   * An expected text lists the POS of the matching rows, in the order in which the search returns
   * them without any sorting. An expected pattern means that the filter must be refused with
   * status 400 and a message that fits. The value is undefined for EMPTY and NOT_EMPTY, which
   * compare with nothing.
   */
  filters: [column: string, Operator, ConditionValue | undefined, expected: string | RegExp][];
  /**
   * The expected text may stop early: only as many rows are fetched as it lists, so rows without a
   * value can be left out of it.
   */
  sorts?: [column: string, ascending: boolean, expected: string][];
  /** Columns each of whose listed values must find as many rows as the list says. */
  picked?: string[];
}

/**
 * Declares a CSQ field whose entries hold the allele and then the given parts, split by "|". With
 * 'SIFT|PolyPhen' an entry reads "T|tolerated(0.4)|benign(0.002)", so entries in the lines must
 * keep the order of the parts given here.
 */
const csq = (format: string) => `CSQ . String Consequence annotations from Ensembl VEP. Format: Allele|${format}`;
/**
 * Numbers the lines from 1 and uses that as POS, which is how the expectations name rows: the
 * third text becomes "1 3 . A T . . " and the text itself. The text may run on past INFO, as ". GT
 * 0/1" does with an empty INFO, a FORMAT and one call.
 */
const withInfo = (...infos: string[]) => infos.map((info, index) => `1 ${index + 1} . A T . . ${info}`);
/**
 * Takes the value from the column templates themselves, so that the example tests the preset as it
 * is defined there. The result is undefined if no preset has the key, or if its query has no value
 * of its own.
 */
function presetValue(wanted: string): ConditionValue | undefined {
  const presets = COLUMN_TEMPLATES.flatMap(({ filter }) => filter?.presets ?? []);
  const query = presets.find(({ key }) => key === wanted)?.query;
  return query && 'value' in query ? query.value : undefined;
}
/**
 * Names that occur in no example row. Put before the one value that can match, they make a list of
 * nine, so that a long IN list is tested to give the same answer as a short one.
 */
const PANEL = ['A1', 'A2', 'A3', 'A4', 'A5', 'A6', 'A7', 'A8'];

/**
 * Where a cell holds several values, one that fits is enough: "0.50,0.001" is less than 0.01 by
 * its second number. A row without a number passes LESS_THAN but not GREATER_THAN, so AF below
 * 0.01 finds rows 6, 7 and 8 too, while AF from 5 upwards finds only 2, 3 and 5. EQUAL and
 * NOT_EQUAL need not exclude each other: the half-made call "0/." is found by both for "0/0".
 * Change an expectation only together with the meaning of the filter, since many rows are there
 * for one such edge.
 */
const EXAMPLES: Record<string, Example> = {
  'numbers in a text column': {
    info: ['AF . Float', 'NOTE 1 String'],
    lines: withInfo(
      'AF=3.2e-05;NOTE=low',
      'AF=35',
      'AF=9.9',
      'AF=0.50,0.001',
      'AF=.,7',
      'NOTE=high',
      'AF=.,.',
      'AF=NaN',
    ),
    filters: [
      ['info_AF', 'LESS_THAN', 0.01, '1 4 6 7 8'],
      ['info_AF', 'GREATER_THAN_OR_EQUAL', 5, '2 3 5'],
      ['info_AF', 'GREATER_THAN', '10', '2'],
      ['info_AF', 'EQUAL', 0.5, '4'],
      ['info_AF', 'NOT_IN', [0.5, 7], '1 2 3 6 7 8'],
      ['info_AF', 'LESS_THAN', '1%', /"info_AF" .* "1%"/],
      ['info_NOTE', 'LESS_THAN', 5, /"info_NOTE" .* "5": the column holds no numbers/],
      ['qual', 'GREATER_THAN', 'info_DP', /"qual" .* "info_DP"/],
      ['pos', 'NOT_LIKE', '123', /"pos" .* "123"/],
    ],
    sorts: [['info_AF', true, '1 4 5 3 2']],
  },
  percentages: {
    info: ['FREQ 1 String'],
    lines: withInfo('FREQ=23.08%', 'FREQ=7.5%', 'FREQ=100%', 'FREQ=.'),
    filters: [
      ['info_FREQ', 'GREATER_THAN', 20, '1 3'],
      ['info_FREQ', 'EQUAL', '7.5%', '2'],
    ],
    sorts: [['info_FREQ', true, '2 1 3']],
    picked: ['info_FREQ'],
  },
  'scores beside a prediction, and places': {
    info: [csq('SIFT|PolyPhen|EXON|Protein_position')],
    lines: withInfo(
      'CSQ=T|tolerated(0.4)|benign(0.002)|2/18|99/766',
      'CSQ=T|deleterious(0.01)|probably_damaging(0.999)|15/18|600-602/766',
      'CSQ=T|deleterious_low_confidence(0)|unknown(0)|3-4/4|?-7/80',
      'CSQ=T||||',
    ),
    filters: [
      ['csq_SIFT', 'LESS_THAN', 0.05, '2 3 4'],
      ['csq_PolyPhen', 'GREATER_THAN', 0.9, '2'],
      ['csq_SIFT', 'EQUAL', 'deleterious', '2'],
      ['csq_EXON', 'IN', [4, 15, 18], '2 3'],
      ['csq_Protein_position', 'GREATER_THAN', 500, '2'],
    ],
    sorts: [['csq_SIFT', true, '3 2 1 4']],
    picked: ['csq_SIFT'],
  },
  'lists, and the transcripts that a row does not show': {
    info: [csq('Consequence|IMPACT|SYMBOL|Feature|CLIN_SIG')],
    lines: withInfo(
      'CSQ=T|missense_variant&splice_region_variant|MODERATE|BRAF|NM_004333.6|benign&likely_benign',
      'CSQ=T|intron_variant|MODIFIER|C9orf72|NM_0043331.1|,T|stop_gained|HIGH|POT1|ENST00000357628|',
      'CSQ=T|splice_region_variant|LOW|POT1|NM_015450.3|likely_pathogenic',
      'CSQ=T|intron_variant|MODIFIER|BRAF|NM_004333.4|pathogenic&benign',
    ),
    filters: [
      ['consequence', 'EQUAL', 'splice_region_variant', '1 3'],
      ['consequence', 'IN', ['stop_gained', 'missense_variant'], '1 2'],
      ['consequence', 'EQUAL', 'intron_variant', '2 4'],
      ['consequence', 'LIKE', 'splice%', '1 3'],
      ['consequence', 'CONTAINS', 'splice', '1 3'],
      ['consequence', 'NOT_LIKE', 'splice%', '2 4'],
      // The stop codon stays, though it lies in an intron of another gene, and the missense variant beside a splice site.
      ['consequence', 'NOT_IN', ['intron_variant', 'splice_region_variant'], '1 2'],
      ['consequence', 'NOT_EQUAL', 'missense_variant', '2 3 4'],
      ['gene', 'EQUAL', 'pot1', '2 3'],
      ['gene', 'IN', [...PANEL, 'C9ORF72'], '2'],
      ['impact', 'GREATER_THAN_OR_EQUAL', 'MODERATE', '1 2'],
      // Row 2 also has a transcript of less impact.
      ['impact', 'LESS_THAN_OR_EQUAL', 'LOW', '3 4'],
      ['impact', 'GREATER_THAN', 'SEVERE', /"SEVERE": it must be MODIFIER, LOW/],
      ['csq_CLIN_SIG', 'EQUAL', 'benign', '1 4'],
      ['csq_CLIN_SIG', 'CONTAINS', 'pathogenic', '3 4'],
      ['csq_CLIN_SIG', 'NOT_CONTAINS', 'benign', '2 3'],
      ['csq_CLIN_SIG', 'NOT_CONTAINS_ANY', ['benign'], '2 3'],
      ['csq_CLIN_SIG', 'NOT_LIKE', '%benign', '2 3'],
      ['csq_Feature', 'EQUAL', 'NM_004333', '1 4'],
      ['csq_Feature', 'EQUAL', 'NM_004333.6', '1'],
      ['csq_Feature', 'EQUAL', 'ENST00000357628.8', '2'],
    ],
    sorts: [['impact', false, '2 1 3 4']],
    picked: ['consequence', 'gene', 'impact', 'csq_CLIN_SIG'],
  },
  'every part of every entry': {
    info: [csq('Consequence|SYMBOL|HGVSc|EXON|Modes|MaxEntScan_diff|REVEL|gnomAD_NFE_AF')],
    lines: withInfo(
      'CSQ=T|stop_gained|A|NM_1.2:c.5A>T|2/9|AR|0.1||0.2&0.001,T|intron_variant|B|NM_2.1:c.9+5A>T||AD&&X%2CL|8.5|.&0.9|0.2&0.001',
      'CSQ=T|intron_variant|B|||AR|||0.2,T|intron_variant|B||12/20|.|||0.2',
      'CSQ=T|intron_variant|C||||||',
    ),
    filters: [
      ['csq_Modes', 'EQUAL', 'AD', '1'],
      ['csq_Modes', 'IN', [...PANEL, 'X,L'], '1'],
      ['csq_Modes', 'NOT_EQUAL', 'AD', '1 2 3'],
      ['csq_EXON', 'GREATER_THAN', 10, '2'],
      ['csq_EXON', 'EMPTY', undefined, '2 3'],
      ['csq_EXON', 'NOT_EMPTY', undefined, '1 2'],
      ['csq_MaxEntScan_diff', 'GREATER_THAN', 5, '1'],
      ['csq_REVEL', 'GREATER_THAN', 0.5, '1'],
      ['csq_REVEL', 'LESS_THAN', 0.5, '2 3'],
      ['csq_gnomAD_NFE_AF', 'LESS_THAN', 0.01, '1 3'],
      ['csq_HGVSc', 'EQUAL', 'c.9+5A>T', '1'],
      ['csq_SYMBOL', 'EQUAL', 'b', '1 2'],
    ],
    picked: ['csq_Modes', 'csq_REVEL', 'csq_gnomAD_NFE_AF'],
  },
  'the whole text of a cell, whatever else its row says': {
    info: [csq('Consequence|SYMBOL|VIPP|EUR_AF')],
    lines: withInfo(
      'CSQ=T|stop_gained|LDLR|filter&vkgl&exit|0.1,T|intron_variant|LDLR-AS1|filter&exit|0.2',
      'CSQ=T|stop_gained|PPA2&X|filter&vkgl&exit|Pfam:1&Pfam:2,T|intron_variant|Y||Pfam:3',
      'CSQ=T|stop_gained|NF1|filter&exit|',
    ),
    filters: [
      ['csq_VIPP', 'EQUAL', 'filter&vkgl&exit', '1 2'],
      ['csq_VIPP', 'NOT_EQUAL', 'filter&vkgl&exit', '3'],
      ['csq_VIPP', 'IN', ['filter&exit', 'none'], '3'],
      ['csq_VIPP', 'CONTAINS', 'vkgl&exit', '1 2'],
      ['csq_VIPP', 'LIKE', 'filter%exit', '1 2 3'],
      ['csq_EUR_AF', 'EQUAL', 'Pfam:1&Pfam:2', '2'],
      ['gene', 'EQUAL', 'PPA2&X', '2'],
    ],
  },
  "ClinVar's ways to write a significance": {
    info: ['CLNSIG . String', csq('Consequence|CLIN_SIG')],
    lines: withInfo(
      'CLNSIG=Pathogenic;CSQ=T||pathogenic',
      'CLNSIG=Pathogenic/Likely_pathogenic|risk_factor;CSQ=T||other&pathogenic/likely_pathogenic',
      'CLNSIG=Benign/Likely_benign;CSQ=T||benign/likely_benign',
      'CLNSIG=Conflicting_classifications_of_pathogenicity',
      'CLNSIG=5|2;CSQ=T||benign&uncertain_significance&likely_pathogenic',
    ),
    filters: [
      // What one laboratory calls benign and another one pathogenic is not excluded as benign.
      ['info_CLNSIG', 'NOT_EQUAL', 'Benign', '1 2 4 5'],
      ['info_CLNSIG', 'NOT_EQUAL', 'Pathogenic|Benign', '1 2 3 4'],
      ['csq_CLIN_SIG', 'NOT_IN', ['benign', 'uncertain_significance'], '1 2 4 5'],
      ['csq_CLIN_SIG', 'NOT_EQUAL', 'likely_pathogenic', '1 2 3 4'],
      ['info_CLNSIG', 'EQUAL', 'pathogenic', '1 2 5'],
      ['info_CLNSIG', 'IN', ['Likely pathogenic'], '2'],
      ['info_CLNSIG', 'CONTAINS', 'pathogenic', '1 2 4 5'],
      ['csq_CLIN_SIG', 'EQUAL', 'Pathogenic', '1 2'],
      ['csq_CLIN_SIG', 'NOT_IN', ['benign'], '1 2 4 5'],
    ],
    sorts: [['csq_CLIN_SIG', false, '1 2 5 3 4']],
    picked: ['info_CLNSIG', 'csq_CLIN_SIG'],
  },
  'genotypes with and without a phase': {
    samples: ['CHILD'],
    lines: withInfo(
      ...['0/1', '0|1', '1|0', '1/0', '1|1', '1', '.', '/0|1', '|1', '0/0/1'].map((call) => `. GT ${call}`),
    ),
    filters: [
      ['fmt_GT', 'EQUAL', '0/1', '1 2 3 4 8 10'],
      ['fmt_GT', 'EQUAL', '1', '6 9'],
      ['fmt_GT', 'EQUAL', '1|0', '3'],
      ['fmt_GT', 'NOT_IN', ['0/1', '1/1'], '6 7 9'],
      ['fmt_GT', 'EQUAL', 'het', /"fmt_GT" .* "het": a call is written as "0\/1" or "1\/1"\./],
      ['fmt_GT', 'NOT_LIKE', 'Hom', /"Hom": a call is written/],
    ],
    picked: ['fmt_GT'],
  },
  'calls on the one X of a man, calls that were half made or not at all, and those of tumours': {
    samples: ['FATHER'],
    lines: withInfo(
      ...['0/0', '0', '1/1', '1', './1', './.', '.|.', '0|0|1|0|1', '0/./0', '1/1/1', '0/.'].map(
        (call) => `. GT ${call}`,
      ),
    ),
    filters: [
      ['fmt_GT', 'EQUAL', '0/0', '1 2 11'],
      ['fmt_GT', 'NOT_EQUAL', '0/0', '3 4 5 6 7 8 9 10 11'],
      ['fmt_GT', 'EQUAL', '1/1', '3 4 10'],
      ['fmt_GT', 'NOT_EQUAL', '1/1', '1 2 4 5 6 7 8 9 11'],
      ['fmt_GT', 'IN', ['0/1'], '5 8'],
      ['fmt_GT', 'IN', presetValue('heterozygous'), '5 8'],
      ['fmt_GT', 'NOT_IN', ['0/1'], '1 2 3 4 5 6 7 9 10 11'],
      ['fmt_GT', 'EMPTY', undefined, '6 7'],
      ['fmt_GT', 'NOT_EMPTY', undefined, '1 2 3 4 5 8 9 10 11'],
    ],
    picked: ['fmt_GT'],
  },
  'numbers of the reference and distances are no answer': {
    info: ['SpliceAI . String', 'MBQ R Integer', 'AS_FilterStatus A String'],
    samples: ['CHILD', 'MOTHER'],
    lines: [
      ['A|G1|0.01|0.00|0.00|0.00|12|-4|33|2', '30,30', 'SITE', '30,4', '0,40'],
      ['A|G1|0.01|0.91|0.00|0.00|12|-4|33|2', '30,10', 'weak_evidence,strand_bias', '30,14', '22,0'],
      ['A|G1|0.01|0.00|0|0|5|5|5|5,A|G2|0.6|0|0|0|.|.|.|.', '10,30', 'SITE', '12', '.'],
      ['.', '10,10', '.', '30,4', '30,.'],
    ].map(([spliceAi, quality, status, child, mother], index) => {
      // MBQ is declared with Number=R, so its first value belongs to the reference allele. That is
      // why "30,10" fails a filter for 20 or more, while "10,30" passes. In SpliceAI the distances
      // after the four scores must not count either: the 33 in the first row is no score above
      // 0.5.
      const info = `SpliceAI=${spliceAi};MBQ=${quality};AS_FilterStatus=${status}`;
      // fmt_AD reads the first sample and fmt_AD_MOTHER the second. Of "30,4" only the 4 counts,
      // as the first depth is that of the reference, but a lone "12" has no such partner and
      // counts itself.
      return `1 ${index + 1} . A T . . ${info} GT:AD 0/1:${child} 0/0:${mother}`;
    }),
    filters: [
      ['info_SpliceAI', 'GREATER_THAN', 0.5, '2 3'],
      ['info_MBQ', 'GREATER_THAN_OR_EQUAL', 20, '1 3'],
      ['info_AS_FilterStatus', 'EQUAL', 'strand_bias', '2'],
      ['fmt_AD', 'GREATER_THAN_OR_EQUAL', 10, '2 3'],
      ['fmt_AD_MOTHER', 'LESS_THAN', 1, '2 3 4'],
    ],
    sorts: [['info_SpliceAI', false, '2 3 1']],
  },
  'several ids, filters or values in one text': {
    info: ['CLNSIG . String'],
    lines: [
      '2 1 rs11;rs12 A T . LowQual;LowDP CLNSIG=Pathogenic,other',
      '10 2 rs123 A T . PASS CLNSIG=Pathogenic',
      'X 3 COSV5,RS12 A T . LowQual .',
      'MT 4 . A T . . CLNSIG=Benign',
    ],
    filters: [
      ['id', 'EQUAL', 'rs12', '1 3'],
      ['id', 'NOT_IN', ['RS12'], '2 4'],
      ['id', 'EQUAL', 'rs11;rs12', '1'],
      ['filter', 'EQUAL', 'LowQual', '1 3'],
      ['info_CLNSIG', 'EQUAL', 'Pathogenic', '1 2'],
      ['filter', 'LIKE', 'LowD%', '1'],
      ['chrom', 'LESS_THAN', 10, '1'],
      ['chrom', 'GREATER_THAN', 'chr9', '2 3 4'],
      ['chrom', 'LESS_THAN_OR_EQUAL', 'X', '1 2 3'],
    ],
    picked: ['filter', 'info_CLNSIG', 'chrom'],
  },
};

/**
 * Builds the text of a VCF file: the version, one declaration for each INFO field, the heading and
 * the lines. Examples are written with blanks for legibility, while the format wants tabs between
 * columns.
 */
function vcfText({ info = [], samples, lines }: Example): string {
  const declarations = info.map((field) => {
    // Only the first three blanks separate. The rest is collected and joined again, because a
    // description such as that of CSQ contains blanks itself.
    const [id, number, type, ...description] = field.split(' ');
    return `##INFO=<ID=${id},Number=${number},Type=${type},Description="${description.join(' ')}">`;
  });
  // FORMAT and the sample names appear only if the example has samples, so that the heading has as
  // many columns as the lines.
  const heading = ['#CHROM POS ID REF ALT QUAL FILTER INFO', ...(samples ? ['FORMAT', ...samples] : [])].join(' ');
  // Every blank becomes a tab, so no value in a line may contain one. The declarations are left
  // out of this, since the blanks in their descriptions must stay.
  const body = [heading, ...lines].map((line) => line.replaceAll(' ', '\t'));
  // The empty last element ends the file with a line break.
  return ['##fileformat=VCFv4.2', ...declarations, ...body, ''].join('\n');
}

// Each example is a test of its own, so a failure in one leaves the others running. Its title is
// also the name of the file, so titles must be unique and without a slash.
for (const [title, example] of Object.entries(EXAMPLES)) {
  test(title, async () => {
    const path = join(backend.filesDir, `${title}.vcf`);
    writeFileSync(path, vcfText(example));
    const file = await openImport(backend, path);
    // The searches wait until the import has settled, since their answers are compared with the
    // complete file.
    await file.settled();
    // Reduces an answer to the POS of its rows, in the order received. All checks below go through
    // it, or through its length.
    const positions = async (query: StructuredQuery) => (await file.search(query)).records.map((row) => row['pos']);

    for (const [column, operator, value, expected] of example.filters) {
      // The promise is not awaited yet, as the two kinds of expectation use it differently: a text
      // awaits the rows, a pattern hands it to assert.rejects. For the latter the message must
      // contain 400 as a word of its own, and escaped quotes in it are turned into plain ones, so
      // that patterns can be written with "info_AF" as it reads.
      const found = positions({ conditions: { column, operator, value } });
      if (typeof expected === 'string')
        assert.equal((await found).join(' '), expected, `${column} ${operator} ${String(value)}`);
      else
        await assert.rejects(
          found,
          ({ message }: Error) => /\b400\b/.test(message) && expected.test(message.replaceAll('\\"', '"')),
        );
    }
    for (const [name, ascending, expected] of example.sorts ?? []) {
      // The page is as long as the expectation. '2 1 3' asks for three of the four FREQ rows and
      // says nothing of the fourth, which has no value, while '3 2 1 4' for SIFT covers all rows
      // and so also fixes that the empty one comes last.
      const sorted = await positions({ orderByColumns: [{ name, ascending }], pageSize: expected.split(' ').length });
      assert.equal(sorted.join(' '), expected, `sorted by ${name}`);
    }
    // Ties the list of values offered for a column to the filter: whoever picks a value must get
    // as many rows as the list promised.
    for (const column of example.picked ?? []) {
      // The table's URL already has a query part, so the column is added with "&".
      const { values } = await backend.post<DistinctValues>(
        `${file.tableUrl('records/distinct-values')}&column=${column}`,
      );
      for (const { value, count } of values) {
        // The value goes back exactly as it was listed, such as "7.5%" for FREQ. No page size is
        // given, so the length is that of one default page; no example has more than eleven rows.
        const found = await positions({ conditions: { column, operator: 'EQUAL', value } });
        assert.equal(found.length, count, `${column} = ${value}`);
      }
    }
  });
}
