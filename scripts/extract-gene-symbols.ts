// Makes the built-in gene symbol list again, from Debian's copy of Bioconductor's org.Hs.eg.db:
//   apt-get download r-bioc-org.hs.eg.db && dpkg-deb -x r-bioc-org.hs.eg.db_*.deb FOLDER
//   node scripts/extract-gene-symbols.ts FOLDER
import { copyFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';

const [unpacked] = process.argv.slice(2);
if (!unpacked) throw new Error('Name the folder that the package was unpacked into.');
const target = join(import.meta.dirname, '../renderer/query/genes/data');

using database = new DatabaseSync(join(unpacked, 'usr/lib/R/site-library/org.Hs.eg.db/extdata/org.Hs.eg.sqlite'), {
  readOnly: true,
});
const symbols = database
  // "LOC" and a number is a placeholder for a gene that has no symbol yet.
  .prepare(`SELECT DISTINCT symbol FROM gene_info WHERE symbol NOT GLOB 'LOC[0-9]*' ORDER BY symbol`)
  .all()
  .map(({ symbol }) => String(symbol))
  .filter((symbol) => /^[\w.-]{2,}$/.test(symbol));

const sortKey = (symbol: string) => symbol.replace(/[-_.]/g, '').toUpperCase();
symbols.sort((a, b) => Number(sortKey(a) > sortKey(b)) - Number(sortKey(a) < sortKey(b)));

writeFileSync(join(target, 'gene-symbols.json'), `${JSON.stringify(symbols)}\n`);
copyFileSync(join(unpacked, 'usr/share/doc/r-bioc-org.hs.eg.db/copyright'), join(target, 'gene-symbols.LICENSE'));
console.log(`${symbols.length} gene symbols written.`);
