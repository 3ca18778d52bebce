import assert from 'node:assert/strict';
import { test } from 'node:test';
import { headerBuild } from './header-build.ts';
import { parseHeader } from './vcf-header.ts';

const CASES: [lines: string[], build: 'hg38' | 'hg19' | 'assumed' | 'other'][] = [
  [['##contig=<ID=1,length=249250621>', '##reference=GRCh38.fa'], 'hg19'],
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
];

for (const [lines, expected] of CASES) {
  test(`${lines.join(' ')} is ${expected}`, () => {
    const header = parseHeader([...lines, '#CHROM\tPOS\tID\tREF\tALT\tQUAL\tFILTER\tINFO']);
    const { genomeBuild, genomeBuildAssumed, otherGenome } = headerBuild(header);
    assert.equal(otherGenome ? 'other' : genomeBuildAssumed ? 'assumed' : genomeBuild, expected);
  });
}
