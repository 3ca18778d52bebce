/** Some callers name all their calls "CNV", and leave it to the allele whether bases are lost or gained, as in <DEL>. */
export function structuralType(named: string, ofAllele = ''): string {
  return /^cnv$/i.test(named) && /^(del|dup)/i.test(ofAllele) ? ofAllele : named || ofAllele;
}
