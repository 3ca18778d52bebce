// Small files as real pipelines write them, judged by what the file says.
import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import type { Condition } from '#shared/query-model';
import type { ColumnConfig } from '#shared/table-database';
import { startTestBackend } from '../../backend.fixture.ts';
import { openImport } from '../imports/open-import.fixture.ts';
import { vcfText } from './judges.fixture.ts';
import { parseHeader } from './vcf-header.ts';

/**
 * All tests here share one backend, so each keeps to the import that it opened itself.
 */
const backend = await startTestBackend();
after(() => backend.close());

/**
 * Gives each file a name of its own, so that no test writes over a file that another import was
 * made from.
 */
let fileCount = 0;
/**
 * Writes a small VCF file, imports it and waits until the import has settled. One that doesn't end
 * as READY fails here with its own message, so tests of odd values also ask that the file as a
 * whole gets in. Where the import reports no warnings, the list is empty and can be matched as it
 * is.
 */
async function open(declarations: string[], lines: string[], samples: string[] = []) {
  const path = join(backend.filesDir, `file-${++fileCount}.vcf`);
  writeFileSync(path, vcfText(declarations, samples, lines));
  const file = await openImport(backend, path);
  const { state, message, warnings = [] } = await file.settled();
  assert.equal(state, 'READY', message);
  return { ...file, warnings };
}

/** A record for each INFO text, at the positions 1, 2 ... */
const records = (...infos: string[]) => infos.map((info, index) => `1 ${index + 1} . A G . . ${info}`);
/**
 * A thousand plain records to put before an odd one, so that it comes late in the file. They all
 * stand at position 9, which the loop over SHOWN leaves out; a case there must not use that
 * position for a record of its own.
 */
const FIRST_ROWS = Array.from({ length: 1000 }, () => '1 9 . A C . . .');

/**
 * The headings say what each part of an entry is. In missense('A|canonical||YES') the gene is A,
 * the feature "canonical", the exon empty and CANONICAL is YES; the parts after that are simply
 * left off.
 */
const vep = (id = 'CSQ') =>
  `INFO ${id} . String Format: Allele|Consequence|IMPACT|SYMBOL|Feature|EXON|CANONICAL|MANE_SELECT|PICK`;
/**
 * The same facts under other headings, in quotes and with blanks around the bars. Rows still have
 * to show them as gene, transcript and impact, besides columns such as ann_Feature_ID.
 */
const ANN = "INFO ANN . String 'Allele | Annotation | Annotation_Impact | Gene_Name | Feature_ID | HGVS.c'";
/**
 * It has neither an allele nor an impact among its headings. The cases still expect MODERATE for
 * "missense", so the impact has to come from the term.
 */
const BCSQ = 'INFO BCSQ . String Format: Consequence|gene|transcript|biotype|strand|amino_acid_change|dna_change';
/**
 * Optional headings stand in brackets here, and an alternative follows them. The case runs the
 * same records and expects the same rows as for the later form.
 */
const EARLY_BCSQ =
  "INFO BCSQ . String Format: '[*]consequence|gene|transcript|biotype[|strand|amino_acid_change|dna_change]' or '@position'";
/**
 * Begins an entry for G, the alternate allele of the lines that records makes. The rest starts at
 * the fourth heading, so what it means depends on the declaration: a gene and a feature first in
 * both CSQ and ANN.
 */
const missense = (rest: string) => `G|missense_variant|MODERATE|${rest}`;

/**
 * A severe effect in a transcript whose biotype says that it makes no protein. It fits only a
 * declaration with BIOTYPE right after Feature; a case may add "|YES" for the CANONICAL that
 * follows.
 */
const lostWithoutProtein = (gene: string) =>
  `G|stop_lost&NMD_transcript_variant|HIGH|${gene}|ENST2|nonsense_mediated_decay`;

/**
 * A case has the end of the test's name, the header's declarations, the records, the expected rows
 * and, where warnings are due, their pattern. Rows come one for each alternate allele in the order
 * of the file, so a record with two of them needs two objects. An object names only the columns
 * that matter to the case, and an empty one accepts whatever its row shows, but the row must be
 * there.
 */
const SHOWN: [string, declarations: string[], lines: string[], rows: object[], warnings?: RegExp][] = [
  [
    'the most severe entry, by impact and then by term',
    [vep()],
    records(
      `CSQ=G|regulatory_region_variant|MODIFIER,${missense('JAK2')}`,
      'CSQ=G|upstream_gene_variant|MODIFIER|FAR|||YES,G|intron_variant|MODIFIER|NEAR',
    ),
    [{ gene: 'JAK2', consequence: ['missense_variant'], impact: 'MODERATE', csq_SYMBOL: 'JAK2' }, { gene: 'NEAR' }],
  ],
  [
    'of equally severe entries MANE Select, then by PICK, CANONICAL and the order',
    [vep()],
    records(
      ...[4, 3, 2].map(
        (count) =>
          `CSQ=${['A|first', 'A|canonical||YES', 'A|mane|||NM_1', 'A|pick||||1'].slice(0, count).map(missense).join()}`,
      ),
      `CSQ=${missense('A|first')},${missense('A|second')}`,
    ),
    ['mane', 'mane', 'canonical', 'first'].map((name) => ({ csq_Feature: name })),
  ],
  [
    'no loss in a transcript that makes no protein, unless the gene has nothing else',
    ['INFO CSQ . String Format: Allele|Consequence|IMPACT|SYMBOL|Feature|BIOTYPE|CANONICAL|MANE_SELECT'],
    records(
      `CSQ=${lostWithoutProtein('DDX3X')},${missense('DDX3X|ENST1|protein_coding||NM_1')}`,
      `CSQ=${lostWithoutProtein('ANKUB1')},G|intron_variant|MODIFIER|RNF13|ENST1|protein_coding`,
      `CSQ=${lostWithoutProtein('A')}`,
      `CSQ=${lostWithoutProtein('A')}|YES,${missense('A|ENST1|protein_coding')}`,
    ),
    [
      { gene: 'DDX3X', impact: 'MODERATE', 'impact.all': ['HIGH', 'MODERATE'] },
      { gene: 'RNF13', impact: 'MODIFIER', 'gene.all': ['RNF13', 'ANKUB1'] },
      { gene: 'A', impact: 'HIGH' },
      { gene: 'A', impact: 'HIGH' },
    ],
  ],
  [
    "MANE's transcript where the file doesn't mark it, and never the milder effect or another gene for it",
    [vep(), ANN],
    records(
      'CSQ=G|frameshift_variant|HIGH|BRCA1|ENST00000471181.2||YES||1,G|frameshift_variant|HIGH|BRCA1|ENST00000357654.3',
      'CSQ=G|stop_gained|HIGH|BRCA1|ENST00000471181.2,G|missense_variant|MODERATE|BRCA1|ENST00000357654.3',
      'CSQ=G|intron_variant|MODIFIER|NBR1|ENST1||YES,G|intron_variant|MODIFIER|BRCA1|ENST00000357654.3',
      'ANN=G|missense_variant|MODERATE|TYMP|NM_001113755.2|c.1408G>A,G|missense_variant|MODERATE|TYMP|NM_001953.4|c.1393G>A',
    ),
    ['ENST00000357654.3', 'ENST00000471181.2', 'ENST1', 'NM_001953.4'].map((transcript) => ({ transcript })),
  ],
  [
    'all facts from one entry of one field',
    [ANN, vep()],
    records(
      `ANN=${missense('A|NM_1|c.1A>G')};CSQ=${missense('A|ENST1|2/9')}`,
      `ANN=G|stop_gained|HIGH|B|NM_2|c.2A>G;CSQ=${missense('A|ENST1|2/9')}`,
      'ANN=G|sequence_feature|LOW|A|NM_1;CSQ=G|intron_variant|MODIFIER|A|ENST1',
      'ANN=G|intron_variant|MODIFIER|A|NM_1',
    ),
    [
      { gene: 'A', transcript: 'ENST1', exon: '2/9', hgvs_c: null },
      { gene: 'B', transcript: 'NM_2', exon: null, hgvs_c: 'c.2A>G', 'gene.all': ['B', 'A'] },
      { transcript: 'ENST1', impact: 'MODIFIER', 'impact.all': ['LOW', 'MODIFIER'] },
      { transcript: 'NM_1' },
    ],
  ],
  ["VEP's format under another key", [vep('vep')], records(`vep=${missense('A')}`), [{ gene: 'A', vep_SYMBOL: 'A' }]],
  ...[BCSQ, EARLY_BCSQ].map((declaration): (typeof SHOWN)[number] => [
    `bcftools csq, ${declaration === BCSQ ? 'lately' : 'early'}`,
    [declaration],
    [
      '1 5 . A G,T . . BCSQ=intron|N||lincRNA,*missense|A|T1|protein_coding|+|2K>2E|5A>G,stop_gained|A|T1|protein_coding|+|2K>2*|5A>T',
      '1 6 . A G . . BCSQ=@4',
      '1 7 . T C . . BCSQ=intron|N,missense|A|T1|protein_coding|+|3W>3R|7T>C+8G>A',
      '1 8 . G A . . BCSQ=@7',
    ],
    [
      { gene: 'A', consequence: ['missense'], impact: 'MODERATE', 'consequence.all': ['missense', 'intron'] },
      { impact: 'HIGH', bcsq_amino_acid_change: '2K>2*' },
      { gene: null, impact: null },
      { 'gene.all': ['A', 'N'] },
      { 'gene.all': ['A'], impact: 'MODERATE' },
    ],
    /only point to the record.*"BCSQ"/,
  ]),
  [
    "the effect on the transcript, not SnpEff's note on the protein",
    [ANN],
    records(
      'ANN=G|sequence_feature|LOW|A|NM_1,G|intron_variant|MODIFIER|A|NM_1',
      `ANN=G|structural_interaction_variant|HIGH|A|1ABC:A_5-A_9:NM_1,${missense('A|NM_1')},G-C|stop_gained|LOW|B`,
    ),
    [{ consequence: ['intron_variant'] }, { ann_Feature_ID: 'NM_1', 'impact.all': ['HIGH', 'MODERATE', 'LOW'] }],
  ],
  [
    "each allele's own entries, under whatever name VEP gives it",
    [vep()],
    [
      '1 1 . CAT CGT,CATT,* . . CSQ=G|||MINIMAL,T|||INSERTED',
      '1 2 . CA C,CC . . CSQ=C|||PICKED',
      '1 3 . C <DEL>,<DUP> . . CSQ=duplication|||GAINED,deletion|||LOST',
      '1 4 . CA C,<NON_REF> . . CSQ=-|||CALLED',
      '1 5 . A G . . CSQ=T|||ANOTHER',
    ],
    ['MINIMAL', 'INSERTED', null, 'PICKED', 'PICKED', 'LOST', 'GAINED', 'CALLED', null, 'ANOTHER'].map((gene) => ({
      gene,
      'gene.all': gene && [gene],
    })),
    /^Some alleles have no entry of their own\. If VEP ran with --pick or --per_gene, run it with --pick_allele_gene\.$/,
  ],
  [
    'alleles by their number, where their names are the same',
    ['INFO CSQ . String Format: Allele|Consequence|SYMBOL|ALLELE_NUM'],
    ['1 1 . CAA C,CA . . CSQ=-|frameshift_variant|FIRST|1,-|frameshift_variant|SECOND|2'],
    [{ gene: 'FIRST' }, { gene: 'SECOND' }],
  ],
  [
    'alleles by the number that Illumina gives them, and where nothing names them, none',
    [
      'INFO CSQT . String Format: GenotypeIndex|HGNC|Transcript ID|Consequence',
      'INFO OLD . String Format: SYMBOL|Consequence',
    ],
    [
      '1 1 . G A,T . . CSQT=1|BRCA2|NM_1|synonymous_variant,2|BRCA2|NM_1|stop_gained',
      '1 2 . G A,T . . OLD=BRCA2|synonymous_variant,BRCA2|stop_gained',
      '1 3 . G A,<NON_REF> . . OLD=BRCA2|synonymous_variant',
    ],
    [
      { impact: 'LOW' },
      { impact: 'HIGH' },
      ...[1, 2].map(() => ({ gene: 'BRCA2', impact: null, 'impact.all': ['HIGH', 'LOW'] })),
      { impact: 'LOW' },
      { impact: null },
    ],
    /do not tell which allele.*"OLD"/,
  ],
  [
    "ClinVar's class by the number that Illumina gives an allele",
    ['INFO clinvar . String Clinical significance. Format: GenotypeIndex|Significance'],
    [
      '1 1 . G A,T . . clinvar=2|Pathogenic',
      '1 2 . G A . . clinvar=1|Benign',
      '1 3 . G A . . clinvar=1|Benign,2|other',
      '1 4 . G A . . clinvar=2|Pathogenic',
    ],
    [
      null,
      'Pathogenic',
      'Benign',
      "perhaps another allele's, Benign,other",
      "perhaps another allele's, Pathogenic",
    ].map((info_clinvar) => ({ info_clinvar })),
  ],
  [
    "ClinVar's class as perhaps another's, where a line has one for all though its key promises one for each",
    ['INFO CLNSIG A String'],
    ['1 1 . C A,T . . CLNSIG=Pathogenic', '1 2 . C A,T . . CLNSIG=Pathogenic,.'],
    ["perhaps another allele's, Pathogenic", "perhaps another allele's, Pathogenic", 'Pathogenic', null].map(
      (info_CLNSIG) => ({ info_CLNSIG }),
    ),
    /one value for each alternate allele/,
  ],
  [
    "no neighbour's effect on a line that was split after it was annotated",
    ['INFO CSQ . String Format: Allele|Consequence|IMPACT|SYMBOL|Codons|HGVSc'],
    [
      '1 1 . G GA . . CSQ=A|synonymous_variant|LOW|BRCA2||c.5945G>A,GA|frameshift_variant|HIGH|BRCA2||c.5945_5946insA',
      '1 2 . CA C . . CSQ=-|inframe_deletion|MODERATE|BRCA2|AAA/-,AA|frameshift_variant|HIGH|BRCA2|AAA/AA',
      '1 3 . G GA . . CSQ=A|synonymous_variant|LOW|BRCA2||c.5945G>A',
      '1 4 . T TT,TTT,<*> . . CSQ=T|frameshift_variant|HIGH|BRCA2,TT|inframe_insertion|MODERATE|BRCA2',
    ],
    ['HIGH', 'HIGH', null, 'HIGH', 'MODERATE', null].map((impact) => ({ impact })),
    /have no entry of their own/,
  ],
  [
    "no entry that may be another allele's, though filters find it",
    [vep()],
    [
      '1 1 . C CAA . . CSQ=AAA|frameshift_variant|HIGH|A,-|inframe_deletion|MODERATE|A',
      '1 2 . A G . . CSQ=GT|||B,A|||C',
    ],
    [{ gene: 'A', impact: null, 'impact.all': ['HIGH', 'MODERATE'] }, { 'gene.all': ['B'] }],
    /do not tell which allele.*"CSQ"/,
  ],
  [
    'what was normalised after it was annotated, unless VEP may have picked the entry from several alleles',
    ['INFO CSQ . String Format: Allele|Consequence|IMPACT|SYMBOL|Feature', ANN],
    [
      '1 1 . CA C . . CSQ=AAG|frameshift_variant|HIGH|A|T1,AAG|frameshift_variant|HIGH|A|T2',
      '1 2 . CA C . . ANN=CAAG|frameshift_variant|HIGH|A|T1|c.5delA',
      '1 3 . CA C . . CSQ=AAG|frameshift_variant|HIGH|A|T1',
    ],
    ['HIGH', 'HIGH', null].map((impact) => ({ gene: 'A', impact })),
    /do not tell which allele/,
  ],
  [
    "a change to the base that RefSeq's transcript has and the genome lacks",
    ['INFO CSQ . String Format: Allele|Consequence|IMPACT|SYMBOL|Codons|HGVSc'],
    ['1 1 . G A . . CSQ=A|synonymous_variant|LOW|A|gAc/gAc|NM_1.2:c.5='],
    [{ impact: 'LOW' }],
  ],
  [
    'both ends of a breakend',
    [vep()],
    ['1 1 . A A[2:9[ . . CSQ=A[2:9[|intron_variant|MODIFIER|FAR,A.|feature_truncation|HIGH|NEAR'],
    [{ 'gene.all': ['NEAR', 'FAR'] }],
  ],
  [
    'each gene of a large deletion once',
    [vep()],
    [`1 1 . A <DEL> . . CSQ=${Array.from({ length: 120 }, (_, index) => `deletion|x|HIGH|G${index % 40}`).join()}`],
    [{ 'gene.all': Array.from({ length: 40 }, (_, index) => `G${index}`) }],
  ],
  [
    'numbers that break their declaration, early or late',
    ['INFO CADD 1 Integer', 'INFO DP 1 Integer', 'INFO n 1 Float', 'INFO N 1 Float'],
    ['1 1 . A G Inf . CADD=27.7;n=1,2;N=-1E-3', ...FIRST_ROWS, '1 2 . A G NaN . DP=1.5;CADD=-inf;N=.5'],
    [
      { qual: 'Infinity', info_CADD: 27.7, info_n: '1,2', info_N_2: -0.001 },
      { qual: null, info_DP: 1.5, info_CADD: '-Infinity', info_N_2: 0.5 },
    ],
  ],
  [
    'texts as they were meant',
    ['INFO T 1 String'],
    records('T="a%3Bb%09c%41', 'T=\\N', 'T=.'),
    [{ info_T: '"a;b%09c%41' }, { info_T: '\\N' }, { info_T: null }],
  ],
  [
    'a late value that cannot be shown, and many late keys',
    ['INFO DP 1 Integer'],
    [...FIRST_ROWS, ...records(`DP=deep;${Array.from({ length: 30 }, (_, index) => `K${index}=1`).join(';')}`)],
    [{ info_DP: null }],
    /^These INFO keys .*"K0", .*"K29"\.\n.*Filters treat them as missing.*: "DP"\.$/,
  ],
  [
    'a key written twice, and a list of the wrong length',
    ['INFO DP 1 Integer', 'INFO AF A Float'],
    ['1 1 . A G . . DP=1;DP=2;AF=0.1,0.2', '1 2 . A G,T . . AF=0.3'],
    [{ info_DP: 1, info_AF: '0.1,0.2' }, { info_AF: '0.3' }, { info_AF: '0.3' }],
    /^.*key twice.*"DP"\.\n.*one value for each alternate allele.*"AF"\.$/,
  ],
  [
    'the own value of an allele whose line was split, and was left with the values of all',
    ['INFO AO A Integer', 'INFO SAME A Integer', 'INFO TYPE A String', 'INFO CIGAR A String'],
    [
      ...records(
        'AO=1,44,13;OLD_MULTIALLELIC=1:1:A/T/G/AC',
        'AO=1,44,13;OLD_VARIANT=1|2|A|AC,G,T|2',
        'AO=1,44,13;TYPE=ins,snp,del',
      ),
      '1 4 . CAA CGA . . AO=1,44,13;CIGAR=1X2M,1M1X1M,2M1X;TYPE=snp,snp,snp',
      '1 5 . CAA CA . . AO=1,44;CIGAR=1M2D,1M1D1M;SAME=7,7',
    ],
    [{ info_TYPE: null }, {}, { info_TYPE: 'snp' }, { info_CIGAR: '1M1X1M' }, { info_SAME: 7 }].map((one) => ({
      info_AO: 44,
      ...one,
    })),
    /one value for each alternate allele/,
  ],
  [
    "each allele's own values where ANNOVAR repeats them all, and both genes of a place",
    ['Func', 'Gene.refGene', 'CLNSIG', 'ALLELE_END'].map((id) =>
      id === 'ALLELE_END' ? `INFO ${id} 0 Flag` : `INFO ${id} . String ${id} annotation provided by ANNOVAR`,
    ),
    [
      `1 5 . A G,T . . ${['A\\x3bB;CLNSIG=Benign', 'A;CLNSIG=Pathogenic\\x2c_low_penetrance']
        .map((facts) => `Func=exonic;Gene.refGene=${facts};ALLELE_END`)
        .join(';')}`,
    ],
    [
      { info_Gene_refGene: 'A;B', info_CLNSIG: 'Benign' },
      { info_Gene_refGene: 'A', info_CLNSIG: 'Pathogenic,_low_penetrance' },
    ],
  ],
  [
    'bases of a masked reference in capitals, as filters and ClinVar know them',
    [],
    ['1 1 . acG a,<del> . . .'],
    [
      { ref: 'ACG', alt: 'A' },
      { ref: 'ACG', alt: '<del>' },
    ],
  ],
  [
    'a value under the declared key that differs from its own only in case',
    ['INFO CallsetAC A Integer', 'INFO DP 1 Integer'],
    records('CallSetAC=5', 'dp=1;DP=2'),
    [{ info_CallsetAC: 5 }, { info_DP: 2, info_dp_2: '1' }],
  ],
];

// A case without a pattern gets one that matches only the empty text, so a warning that nobody
// expected fails it.
for (const [name, declarations, lines, expected, warnings = /^$/] of SHOWN) {
  test(`a row shows ${name}`, async () => {
    const file = await open(declarations, lines);
    const rows = (await file.rows()).filter(({ pos }) => pos !== 9);
    // Cuts each row down to the keys that its case names. A row too many becomes an empty object,
    // and the comparison then fails by the length of the lists.
    const shown = rows.map((row, index) =>
      Object.fromEntries(Object.keys(expected[index] ?? {}).map((key) => [key, row[key]])),
    );
    // Null and undefined differ here: where a case expects null, the column has to exist and be
    // empty.
    assert.deepEqual(shown, expected);
    assert.match(file.warnings.join('\n'), warnings);
  });
}

// The first sample keeps its name and the later ones get their place among the namesakes. Names
// that differ only in case count as the same, so "s1" becomes the third.
test('samples of one name are numbered, with a warning', async () => {
  const file = await open([], ['1 5 . A C . . . GT 0/1 1/1 0/0'], ['S1', 'S1', 's1']);
  assert.match(file.warnings.join(), /have one name.*S1/);
  const { columns } = await backend.get<ColumnConfig>(file.tableUrl('columns'));
  // A column without a label is taken to have an empty one, which the prefix rules out.
  const genotypes = columns.filter(({ label = '' }) => label.startsWith('GT '));
  assert.deepEqual(
    genotypes.map(({ label }) => label),
    ['GT S1', 'GT S1 (2)', 'GT s1 (3)'],
  );
  // Here the file itself has a sample called "S1 (2)". That name stays with its owner, so the
  // second S1 has to go on to "S1 (3)".
  const names = '#CHROM POS ID REF ALT QUAL FILTER INFO FORMAT S1 S1'.replaceAll(' ', '\t');
  assert.deepEqual(parseHeader([`${names}\tS1 (2)`]).samples, ['S1', 'S1 (3)', 'S1 (2)']);
});

test('where nothing tells which value of a list is meant, a filter matches when any does', async () => {
  // Three values on a line with one alternate allele, and nothing on it says which of the three is
  // the allele's own.
  const counts = '1 5 . CA CG . . AO=1,44,13';
  // Early in the file the list is shown as it stands; after a thousand plain rows the cell is
  // empty. The filters have to find the same in both.
  for (const [lines, shown] of [
    [[counts], '1,44,13'],
    [[...FIRST_ROWS, counts], null],
  ] as const) {
    // Lists marked as const are readonly, so a copy is handed over that fits the parameter.
    const file = await open(['INFO AO A Integer'], [...lines]);
    const find = async (operator: Condition['operator'], value: number) => {
      // Keeps the search to the record in question, whatever the plain rows before it would match.
      const own: Condition = { column: 'pos', operator: 'EQUAL', value: 5 };
      return (await file.search({ conditions: { op: 'AND', en: [own, { column: 'info_AO', operator, value }] } }))
        .records;
    };
    // At least 44 is met by the 44 in the list, and the row that is found shows what its file can
    // show.
    assert.deepEqual(
      (await find('GREATER_THAN_OR_EQUAL', 44)).map(({ info_AO }) => info_AO),
      [shown],
    );
    // Equal to 13 is met by 13 and less than 2 by 1. Nothing in the list is above 44, so the last
    // search stays empty.
    const found = [await find('EQUAL', 13), await find('LESS_THAN', 2), await find('GREATER_THAN', 44)];
    assert.deepEqual(
      found.map(({ length }) => length),
      [1, 1, 0],
    );
  }
});

test('one filter fits the files of all annotators, and finds what any entry says', async () => {
  // The first record is a missense in A and lies in an intron of B; the second only lies in an intron of A.
  const vepLike = (key: string) => [
    `${key}=G|intron_variant|MODIFIER|B|T2,${missense('A|T1')}`,
    `${key}=G|intron_variant|MODIFIER|A|T1`,
  ];
  // The same two records in three notations. The last one writes "missense" and "intron" and gives
  // no impact, yet it has to answer to the full terms and to impacts like the others.
  const files = [
    await open([vep()], records(...vepLike('CSQ'))),
    await open([ANN], records(...vepLike('ANN'))),
    await open([BCSQ], records('BCSQ=intron|B,missense|A|T1', 'BCSQ=intron|A')),
  ];
  // What includes looks at all entries, what excludes at the one that is shown. The first record
  // has an intron variant in B but shows the missense in A, so IN finds both records for
  // "intron_variant" and NOT_IN still finds the first.
  const filters: [Condition, positions: number[]][] = [
    [{ column: 'gene', operator: 'EQUAL', value: 'B' }, [1]],
    [{ column: 'consequence', operator: 'EQUAL', value: 'missense_variant' }, [1]],
    [{ column: 'consequence', operator: 'IN', value: ['intron_variant'] }, [1, 2]],
    [{ column: 'consequence', operator: 'NOT_IN', value: ['intron_variant'] }, [1]],
    [{ column: 'consequence', operator: 'CONTAINS', value: 'missense_variant' }, [1]],
    [{ column: 'impact', operator: 'IN', value: ['HIGH', 'MODERATE'] }, [1]],
    [{ column: 'impact', operator: 'NOT_EQUAL', value: 'MODIFIER' }, [1]],
  ];
  for (const file of files) {
    for (const [conditions, positions] of filters) {
      const found = (await file.search({ conditions })).records.map(({ pos }) => pos);
      // The condition goes along as the message, since the loop would not tell which filter
      // failed.
      assert.deepEqual(found, positions, JSON.stringify(conditions));
    }
  }
});

test("ClinVar's own verdict goes before the annotator's list of all submissions, however it is spelled", async () => {
  // Both CLIN_SIG and clinVar_CLNSIG could serve as the clinical significance, and they disagree
  // on this record.
  const file = await open(
    ['INFO CSQ . String Format: Allele|Consequence|CLIN_SIG|clinVar_CLNSIG'],
    records('CSQ=G|stop_gained|benign&pathogenic|Conflicting'),
  );
  const { columns } = await file.columns();
  // The role goes to the second of the two although the other stands before it in the format. Its
  // name keeps the spelling of the header behind the prefix.
  assert.equal(columns.find(({ role }) => role === 'CLINICAL_SIGNIFICANCE')?.name, 'csq_clinVar_CLNSIG');
});

test('an allele that VEP left out is found by what it says of the place', async () => {
  // The first record has two alternate alleles, a deletion and an insertion, but its only entry is
  // "-", the deletion. With the second record that makes three rows, which the counts below refer
  // to.
  const file = await open(
    ['INFO CSQ . String Format: Allele|Consequence|IMPACT|SYMBOL|CLIN_SIG'],
    ['1 1 . AC A,ACC . . CSQ=-|frameshift_variant|HIGH|GJB2|pathogenic&benign', '1 2 . A G . . CSQ=G|||A|benign'],
  );
  // A search for GJB2 finds 2, the deletion's row and that of the insertion without an entry.
  // "benign" is in the lists of both records and so finds all 3.
  const filters: [Condition, count: number][] = [
    [{ column: 'gene', operator: 'EQUAL', value: 'GJB2' }, 2],
    [{ column: 'impact', operator: 'IN', value: ['HIGH'] }, 2],
    [{ column: 'csq_CLIN_SIG', operator: 'EQUAL', value: 'pathogenic' }, 2],
    [{ column: 'csq_CLIN_SIG', operator: 'CONTAINS', value: 'benign' }, 3],
    // What excludes goes by what a row shows.
    [{ column: 'csq_CLIN_SIG', operator: 'NOT_EQUAL', value: 'benign' }, 2],
  ];
  for (const [conditions, count] of filters) {
    assert.equal((await file.search({ conditions })).records.length, count, JSON.stringify(conditions));
  }
});

test("ClinVar's class is told of the allele that ClinVar names, and of others only as perhaps another's", async () => {
  // Names a change on the genome, from which the class can be matched with an allele of the line.
  const named = (change: string) => `CLNHGVS=NC_000013.11:g.${change}`;
  // The positions go from the clearest case to the least clear: the change is named, or the
  // allele's number is given, or there is only one real allele, or nothing tells. At 2 the named
  // change is to A while the line has T, so the class is not for this row at all.
  const file = await open(
    ['INFO CLNSIG . String', 'INFO CLNREVSTAT 1 String', 'INFO CLNHGVS . String', 'INFO CLNALLE . Integer', vep()],
    [
      `1 1 . C A,T . . CLNSIG=Pathogenic;CLNREVSTAT=x;${named('1C>A')}`,
      `1 2 . C T . . CLNSIG=Pathogenic;CLNREVSTAT=x;${named('2C>A')}`,
      `1 3 . CAA CA . . CLNSIG=Pathogenic;${named('5del')}`,
      `1 4 . C A,T . . CLNSIG=5,2;${named('4C>T')},NC_000013.11:g.4C>A`,
      '1 5 . C A,T . . CLNSIG=5;CLNALLE=2',
      '1 6 . C A,T . . CLNSIG=Pathogenic',
      '1 7 . C A,<NON_REF> . . CLNSIG=Pathogenic',
      '1 8 . C G . . CLNSIG=Pathogenic',
      '1 9 . C G . . CLNSIG=Pathogenic;CSQ=G|missense_variant,T|missense_variant',
    ],
  );
  const rows = (await file.rows()).map(({ pos, alt, info_CLNSIG }) => [pos, alt, info_CLNSIG]);
  const perhaps = "perhaps another allele's, Pathogenic";
  // At 4 the classes 5,2 go with the changes in their order: 5 belongs to C>T and 2 to C>A, so T
  // is Pathogenic and A is Benign. At 5 the number 2 means the second alternate allele, T. At 7
  // the <NON_REF> is no rival, so A gets the class without a "perhaps".
  assert.deepEqual(rows, [
    [1, 'A', 'Pathogenic'],
    [1, 'T', null],
    [2, 'T', null],
    [3, 'CA', 'Pathogenic'],
    [4, 'A', 'Benign'],
    [4, 'T', 'Pathogenic'],
    [5, 'A', null],
    [5, 'T', 'Pathogenic'],
    [6, 'A', perhaps],
    [6, 'T', perhaps],
    [7, 'A', 'Pathogenic'],
    [7, '<NON_REF>', null],
    [8, 'G', 'Pathogenic'],
    // Its annotation tells that the line was split.
    [9, 'G', perhaps],
  ]);
  // What goes with the class follows it: A at position 1 has the "x", while T there and the record
  // at 2 have neither.
  assert.deepEqual(
    (await file.rows()).slice(0, 3).map((row) => row['info_CLNREVSTAT']),
    ['x', null, null],
  );
  // The filter also finds the rows that say "perhaps", so 6 comes twice, once for each allele.
  // Position 2 is absent, as its row has no class.
  const conditions: Condition = { column: 'info_CLNSIG', operator: 'EQUAL', value: 'Pathogenic' };
  const found = (await file.search({ conditions })).records.map(({ pos }) => pos);
  assert.deepEqual(found, [1, 3, 4, 5, 6, 6, 7, 8, 9]);
});

test('an entry with a part too few fills only what surely stands under its heading, and the import says where', async () => {
  // Ten parts for the ten headings of the format below.
  const whole = 'G|missense_variant|MODERATE|TP53|p.Ser241Phe|rs28934573|deleterious|0.2|pathogenic|0';
  // Takes a part out together with its bar, so that everything behind it moves one heading to the
  // left.
  const lacking = (part: string) => whole.replace(`|${part}`, '');
  // Without "deleterious", 0.2 would stand under SIFT and "pathogenic" under AF. The last line is
  // cut short and also has "benign" where an impact belongs.
  const lines = [
    whole,
    lacking('deleterious'),
    // Whatever is missing here, the beginning is no longer that of an entry.
    lacking('missense_variant'),
    'G|missense_variant|benign|TP53|p.Ser241Phe',
  ];
  const format = 'Allele|Consequence|IMPACT|SYMBOL|HGVSp|Existing_variation|SIFT|AF|CLIN_SIG|gnomAD_AF';
  const path = join(backend.filesDir, 'misfits.vcf');
  const declared = vcfText([`INFO CSQ . String Format: ${format}`], [], []);
  // The lines are put together with their tabs here, and the position is the line's number, by
  // which the warning names the record.
  const body = lines.map((csq, index) => `1\t${index + 1}\t.\tA\tG\t.\t.\tCSQ=${csq}\n`);
  writeFileSync(path, declared + body.join(''));

  const file = await openImport(backend, path);
  const { warnings = [] } = await file.settled();
  const keys = ['gene', 'csq_HGVSp', 'csq_rs', 'csq_AF', 'csq_CLIN_SIG'];
  const all = ['TP53', 'p.Ser241Phe', 'rs28934573', 0.2, ['pathogenic']];
  const none = [null, null, null, null, null];
  // The second row keeps the gene and the protein change, but gives up the rs number, although
  // that still stands in its place. The last two rows show nothing, not even parts that look
  // right.
  assert.deepEqual(
    (await file.rows()).map((row) => keys.map((key) => row[key])),
    [all, ['TP53', 'p.Ser241Phe', null, null, null], none, none],
  );
  // Each record that lacks something is named by chromosome and position. The whole one at 1:1
  // must not be among them.
  assert.match(warnings.join('\n'), /^.*filters on them miss these records: "1:2", "1:3", "1:4"\.$/);
});

test("ClinVar's old numbers are read in its own key alone, and found by its words", async () => {
  const file = await open(
    ['INFO CLNSIG . Integer', 'INFO OTHER_CLNSIG . String'],
    records('CLNSIG=5|2;OTHER_CLNSIG=5', 'CLNSIG=255,0', 'CLNSIG=Likely_pathogenic', 'CLNSIG=12'),
  );
  // Numbers become words one by one, and the separator stays: 5|2 is "Pathogenic|Benign". A number
  // without a word, such as 12, is left as it is, and so is the 5 under the other key.
  assert.deepEqual(
    (await file.rows()).map((row) => [row['info_CLNSIG'], row['info_OTHER_CLNSIG']]),
    [
      ['Pathogenic|Benign', '5'],
      ['other,Uncertain_significance', null],
      ['Likely_pathogenic', null],
      ['12', null],
    ],
  );
  // Case and the blank for an underscore make no difference to a search, and one word of several
  // is enough: "benign" finds the first record by its second class.
  const found = async (value: string) => {
    const { records: rows } = await file.search({ conditions: { column: 'info_CLNSIG', operator: 'EQUAL', value } });
    return rows.map(({ pos }) => pos);
  };
  // A filter that was saved with the number still finds it.
  assert.deepEqual([await found('likely pathogenic'), await found('benign'), await found('5')], [[3], [1], [1]]);
});

test('keys that the header lacks get columns, the reserved ones with their types and roles', async () => {
  // The header declares nothing, so types can come only from the keys themselves and from the
  // values.
  const file = await open(
    [],
    ['1 1 . A <DEL> . . END=90;ODD=7;SEEN GT:AD:DP:GQ 0/1:4,5:9:30 0/0:8,0:8:21'],
    ['A', 'B'],
  );
  const [row] = await file.rows();
  // END, DP and GQ are numbers, while the unknown ODD stays a text although it looks like one.
  // SEEN has no value and shows "true". The first sample's columns have no suffix, the second
  // one's end in its name.
  const values = { info_END: 90, info_ODD: '7', info_SEEN: 'true', fmt_AD: '4,5', fmt_DP: 9, fmt_GQ_B: 21 };
  // Only the named columns are compared; the row may have others.
  assert.partialDeepStrictEqual(row, values);
  const { columns, extentColumnIds } = await file.columns();
  // Both samples have a depth, and the first column with this role has to be the first sample's.
  const depth = columns.find(({ role }) => role === 'READ_DEPTH');
  assert.partialDeepStrictEqual(depth, { name: 'fmt_DP', type: 'INTEGER', call: { sample: 'A' } });
  // END is also taken as the end of the record's extent, and keys that the header lacks give no
  // warning when they are as few as here.
  assert.deepEqual([extentColumnIds, file.warnings], [{ end: 'info_END' }, []]);
});

test('a deletion that has only an SVLEN lies in the regions that it covers, and an insertion does not', async () => {
  // The deletion reaches from 100 over 900 bases, past 600, with its length given as a negative
  // number. The insertion is as long, but its bases are not in the reference, so it stays at 200.
  const file = await open([], ['1 100 . A <DEL> . . SVLEN=-900', '1 200 . A <INS> . . SVLEN=900']);
  // The region becomes a table of its own, and its rows are read by the id of that database.
  const { databaseId } = await file.region({ chromosome: '1', start: 500, end: 600 });
  assert.deepEqual(
    (await file.rows(databaseId)).map(({ alt }) => alt),
    ['<DEL>'],
  );
});

test('a place finds all that overlaps it, and a record with two ends by either', async () => {
  // The extents come from different things: SVLEN for the deletion up to 1000, ten reference bases
  // for the record from 400 to 409, and a second place on another chromosome for the last two.
  const file = await open(
    [],
    [
      '1 100 . A <DEL> . . SVTYPE=DEL;SVLEN=-900',
      '1 150 . A <INS> . . SVTYPE=INS;SVLEN=900',
      '1 400 . ACGTACGTAC A . . .',
      '1 500 . A G . . .',
      '2 42 . N N]chr3:29] . . SVTYPE=BND',
      '4 50 . N <TRA> . . SVTYPE=TRA;CHR2=5;END=7000',
    ],
  );
  // A range finds what overlaps it, so 405-499 also finds the deletion from 100. A single position
  // where a record starts finds that one alone: 1:500 leaves out the deletion that covers it,
  // while 1:1000, where none starts, finds it. The prefix "chr" makes no difference. The END of
  // 7000 counts on chromosome 5 and not on 4.
  const places: [string, found: number[]][] = [
    ['chr1:405-499', [100, 400]],
    ['1:1001-1002', []],
    ['1:1000', [100]],
    ['1:500', [500]],
    ['chr3:29', [42]],
    ['3:20-30', [42]],
    ['5:6000-8000', [50]],
    ['4:6000-8000', []],
  ];
  for (const [value, found] of places) {
    const { records } = await file.search({ conditions: { column: 'place', operator: 'EQUAL', value } });
    assert.deepEqual(
      records.map(({ pos }) => pos),
      found,
      value,
    );
  }
  // All four records of chromosome 1 touch this range, so only the two from elsewhere are left.
  const elsewhere = await file.search({ conditions: { column: 'place', operator: 'NOT_EQUAL', value: '1:1-1000' } });
  assert.deepEqual(
    elsewhere.records.map(({ pos }) => pos),
    [42, 50],
  );
  // Not awaited here, since assert.rejects needs the promise itself. A text that cannot be read as
  // a place is refused and not answered with an empty result.
  const nowhere = file.search({ conditions: { column: 'place', operator: 'EQUAL', value: 'BRCA1' } });
  await assert.rejects(nowhere, /answered 400: .*is no place/);
});

test('the table opens on the case, and "Basic" keeps every genotype', async () => {
  // Frequency, class, annotation and END are declared in an order unlike the one in which the
  // columns should come.
  const declarations = [
    'INFO END 1 Integer',
    'INFO CLNSIG . String',
    'INFO gnomAD_AF A Float',
    'FORMAT DP 1 Integer',
    ANN,
  ];
  // Imports one record with two samples and returns its columns. The line brings everything up to
  // INFO; the format and the two genotypes are added here.
  const layout = async (line: string) =>
    (await open(declarations, [`${line} GT:DP 0/0:9 0/1:9`], ['A', 'B'])).columns();
  const { columns, viewPresets } = await layout('1 1 . A G 1234567.8 . .');
  // Place, alleles and effect come first, then the genotypes of both samples, then frequency and
  // class. The genotype of A has its column although A doesn't carry the allele.
  const first = 'chrom pos ref alt gene consequence impact ann_HGVS_c fmt_GT fmt_GT_B info_gnomAD_AF info_CLNSIG'.split(
    ' ',
  );
  assert.deepEqual(
    columns.slice(0, first.length).map(({ name }) => name),
    first,
  );
  // The first preset has the same beginning, all of it visible, and only chrom and pos stay in
  // place when the table is scrolled.
  assert.deepEqual(
    viewPresets[0]?.columnSettings.slice(0, first.length),
    first.map((columnId, index) => ({ columnId, visible: true, sticky: index < 2 })),
  );
  // The width has to hold the number as it is shown, with separators and two decimals. That is 12
  // characters, so it must be more than 14.
  assert.ok((columns.find(({ name }) => name === 'qual')?.width?.value ?? 0) > '1,234,567.80'.length + 2);
  // Where the allele is only a symbol, the end says how far it reaches, so it moves up to fifth
  // place, right behind alt and before the gene.
  assert.equal((await layout('1 1 . A <DEL> . . END=9')).columns[4]?.name, 'info_END');
});
