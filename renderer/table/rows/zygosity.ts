import type { Zygosity } from '#shared/enumerations';

export function genotypeToZygosity(genotype: string): Zygosity | undefined {
  switch (genotype) {
    case '0/0':
    case '0|0':
    case 'REF/REF':
      return 'REFERENCE';
    case '0/1':
    case '0|1':
    case 'REF/ALT':
      return 'HETEROZYGOUS';
    case '1/1':
    case 'ALT/ALT':
      return 'HOMOZYGOUS';
    default:
      return undefined;
  }
}
