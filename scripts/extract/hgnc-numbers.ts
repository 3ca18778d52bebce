/*
 * Reads the numbers of HGNC from two columns of a saved R table, whose entries belong together by
 * their row.
 */
import { withoutVersion } from '../../backend/genes/transcripts.ts';
import type { Package } from './packages.ts';
import { member, readRData, textsOf } from './r-data.ts';

const VARIABLE = 'gencode.v36.annotation.genes';

/** By Ensembl id, since many symbols have changed since. */
export function readHgncNumbers(gencode: Package): Map<string, number> {
  const saved = readRData(gencode.path(`usr/lib/R/site-library/TCGAbiolinksGUI.data/data/${VARIABLE}.rda`));
  const column = (name: string) => textsOf(member(saved, VARIABLE, 'elementMetadata', 'listData', name));
  const hgncIds = column('hgnc_id');
  return new Map(
    column('gene_id').flatMap((id = '', row) => {
      const number = hgncIds[row]?.replace('HGNC:', '');
      // Genes without a number are left out, and so are the Y records of the pseudoautosomal
      // regions, which would otherwise be listed beside those of X.
      return number && !id.endsWith('_PAR_Y') ? [[withoutVersion(id), Number(number)]] : [];
    }),
  );
}
