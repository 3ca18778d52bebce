import { execFileSync } from 'node:child_process';
import { chromosomeKey } from '#shared/chromosome-key';
import { chromosomeLength } from '#shared/genome-build';

const WRITER = `
import json, sys, pyBigWig
path, chromosome, length, bins = json.load(sys.stdin)
starts, ends, values = map(list, zip(*bins))
file = pyBigWig.open(path, 'w')
file.addHeader([(chromosome, length)])
file.addEntries([chromosome] * len(bins), starts, ends=ends, values=[float(value) for value in values])
file.close()
`;

export type Bin = readonly [start: number, end: number, value: number];

/** On hg38. Written by another library than the one that the page reads with. Debian installs it for its own Python only. */
export function writeBigWig(path: string, chromosome: string, bins: readonly Bin[]): void {
  const length = chromosomeLength('hg38', chromosomeKey(chromosome));
  execFileSync('/usr/bin/python3', ['-c', WRITER], { input: JSON.stringify([path, chromosome, length, bins]) });
}
