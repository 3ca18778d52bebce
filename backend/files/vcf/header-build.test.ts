/*
 * Checks which genome build is read from a VCF's header, and under which names hg38's
 * mitochondrion is looked for. Two tables yield one test per row, and each row's few lines go
 * through the real header parser with just a column line added, so nothing else can sway the
 * result. The tests share no state and can run in any order.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { headerBuild, mitochondrionNames } from './header-build.ts';
import { parseHeader } from './vcf-header.ts';

/**
 * Stronger evidence comes first: lengths, then names, then sequence versions. In the first case
 * the length 249250621 gives hg19 against a reference called GRCh38. A file name with both builds,
 * as in "GRCh37_lifted_to_GRCh38.fa", settles nothing and ends in the assumed hg38.
 */
const CASES: [lines: string[], build: 'hg38' | 'hg19' | 'assumed' | 'other'][] = [
  [['##contig=<ID=1,length=249250621>', '##reference=GRCh38.fa'], 'hg19'],
  // Some tools write such a length where they know none.
  [['##contig=<ID=1,length=249250621>', '##contig=<ID=2,length=2147483647>'], 'hg19'],
  [['##contig=<ID=1,length=2147483647>', '##contig=<ID=2,length=1>'], 'assumed'],
  [['##contig=<ID=1,length=1>', '##contig=<ID=2,length=182113224>'], 'other'],
  [['##reference=/data/hg19/lifted/GRCh38.fa', '##VEP="v95" assembly="GRCh37.p13"'], 'hg38'],
  [['##reference=GRCh37_lifted_to_GRCh38.fa'], 'assumed'],
  [['##reference=genome.fa', '##contig=<ID=1>', '##VEP="v95" assembly="GRCh37.p13"'], 'hg19'],
  [['##SnpEffCmd="SnpEff GRCh37.75 mouse_model.vcf"'], 'hg19'],
  [['##GATKCommandLine=<ID=HaplotypeCaller,CommandLine="-R /ref/human_b37.fa">'], 'hg19'],
  [['##bcftools_normCommand=norm -f hg38.fa', '##INFO=<ID=OLD,Description="Position in hg19">'], 'hg38'],
  [['##liftover=hg19ToHg38.over.chain', '##INFO=<ID=OLD,Description="Position in hg19">'], 'assumed'],
  [['##bcftools_viewCommand=view -s MM10 /tmp/0b37f/in.vcf', '##contig=<ID=MT,length=16569>'], 'assumed'],
  [['##reference=file:///hg38/chm13v2.0.fa'], 'other'],
  [['##reference=1000GenomesPilot-NCBI36'], 'other'],
  [['##VEP="v110" assembly="GRCm39"'], 'other'],
  [['##contig=<ID=1,species="Felis catus">'], 'other'],
  [['##contig=<ID=scaffold_1,length=5000>'], 'other'],
  [['##contig=<ID=NC_000017.11>', '##contig=<ID=NC_012920.1>'], 'hg38'],
  [['##contig=<ID=NC_000017.10>'], 'hg19'],
  [['##contig=<ID=NC_000017.9>'], 'other'],
  [['##contig=<ID=NC_000017.11>', '##reference=GRCh37.fa'], 'hg19'],
  [['##contig=<ID=NC_000017.10>', '##contig=<ID=NC_000018.10>'], 'assumed'],
  [['##contig=<ID=NC_012920.1>'], 'assumed'],
];

for (const [lines, expected] of CASES) {
  test(`${lines.join(' ')} is ${expected}`, () => {
    const header = parseHeader([...lines, '#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO']);
    const { genomeBuild, genomeBuildAssumed, otherGenome } = headerBuild(header);
    // The order matters: an assumed build also carries `hg38`, so asking for `genomeBuild` first
    // would hide that it was a guess.
    assert.equal(otherGenome ? 'other' : genomeBuildAssumed ? 'assumed' : genomeBuild, expected);
  });
}

test('a header that lists no chromosomes leaves it to the records', () => {
  const header = parseHeader(['#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO']);
  // With no contigs and no telling names, only the chromosome passed as second argument is left to
  // decide.
  assert.equal(headerBuild(header, ['NC_000017.10']).genomeBuild, 'hg19');
});

/**
 * A name that already reads as MT on hg19 maps to itself, while "chrM" needs the length 16569 to
 * map to "MT". The chromosome beside it counts only where no mitochondrial contig is listed:
 * "chr1" then gives no name, and "1" gives "MT".
 */
const MITOCHONDRIA: [contigs: string[], chromosome: string, names: Record<string, string>][] = [
  [['ID=chrM,length=16569'], 'chr1', { chrM: 'MT' }],
  [['ID=chrM,length=16571'], 'chr1', {}],
  [['ID=chrM'], 'chr1', {}],
  [['ID=M,length=16569'], '1', { M: 'MT' }],
  [['ID=MT'], '1', { MT: 'MT' }],
  [['ID=chrM,length=16571', 'ID=chrMT,length=16569'], 'chr1', { chrMT: 'chrMT' }],
  [['ID=NC_012920.1,length=16569'], 'NC_000001.10', { 'NC_012920.1': 'NC_012920.1' }],
  [['ID=chr1'], 'chr1', {}],
  [[], '1', { MT: 'MT' }],
];

for (const [contigs, chromosome, names] of MITOCHONDRIA) {
  test(`beside ${chromosome}, ${contigs.join(' and ') || 'no contig'} has ${Object.keys(names).join() || 'no'} mitochondrion of hg38`, () => {
    const lines = contigs.map((contig) => `##contig=<${contig}>`);
    const header = parseHeader([...lines, '#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO']);
    // Compares the whole record, so a name too many fails as well as a missing one.
    assert.deepEqual(mitochondrionNames(header, [chromosome]), names);
  });
}
