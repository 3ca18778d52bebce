/** The built-in transcripts, named like TP53-201, are Ensembl's, but no outside page is found by such a name. */
export function transcriptOrigin(name: string): { source: 'Ensembl' | 'RefSeq'; hasOutsideLink: boolean } {
  const builtIn = /-\d{3}$/.test(name);
  return { source: builtIn || /^ENST/i.test(name) ? 'Ensembl' : 'RefSeq', hasOutsideLink: !builtIn };
}
