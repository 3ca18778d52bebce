/*
 * Reads genotype texts, either as a zygosity or as a plain yes or no to a non-reference allele.
 */
import type { Zygosity } from '#shared/enumerations';

export function genotypeToZygosity(genotype: string): Zygosity | undefined {
  switch (genotype) {
    case '0/0':
    case '0|0':
    case 'REF/REF':
      return 'REFERENCE';
    case '0/1':
    case '0|1':
    case '1/0':
    case '1|0':
    case 'REF/ALT':
      return 'HETEROZYGOUS';
    case '1/1':
    case '1|1':
    case 'ALT/ALT':
      return 'HOMOZYGOUS';
    default:
      // "1/2" ends here as well, though carriesAllele is true of it.
      return undefined;
  }
}

/** Also true of calls without a zygosity, such as "1" and "./1". */
export function carriesAllele(genotype: string | undefined): boolean {
  // "./." and undefined give false.
  return /[1-9]|ALT/.test(genotype ?? '');
}
