/*
 * Writes extracted data into the repository, with output paths taken from its root. outputFolder
 * empties a folder, puts a LICENSE there and hands back the functions that fill it: table joins
 * rows into text for pack, which gzips it and passes it to write. As the old folder is deleted
 * first, the call has to come before anything else is put there.
 */
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { BUILT_IN, type BuiltInId } from '../../backend/genes/data-sets.ts';
import type { Package } from './packages.ts';

export type Row = (string | number | undefined)[];

const REPOSITORY = join(import.meta.dirname, '../..');

export function writeFile(path: string, content: string | Buffer): void {
  writeFileSync(join(REPOSITORY, path), content);
}

/** Makes a folder anew for what comes from these packages, with the credits and the packages' licence texts. */
export function outputFolder(path: string, from: Package | Package[], dataSets: BuiltInId[], licenceFiles: string[]) {
  const packages = [from].flat().map(({ source }) => source);
  rmSync(join(REPOSITORY, path), { recursive: true, force: true });
  mkdirSync(join(REPOSITORY, path), { recursive: true });
  const write = (name: string, content: string | Buffer) => writeFile(join(path, name), content);
  const pack = (name: string, content: string | Buffer) => write(name, gzipSync(content, { level: 9 }));

  const paragraphs = [
    `scripts/extract-reference-data.ts made the files of this folder from the package${packages.length > 1 ? 's' : ''} ${packages.join(', ')}.`,
    ...dataSets
      .map((id) => BUILT_IN[id])
      .map(({ name, version, credit, licence }) => `${name} (${version})\nCredit: ${credit}\nLicence: ${licence}`),
    ...(licenceFiles.length > 0 ? ["The package's licence:"] : []),
    ...licenceFiles.map((file) => readFileSync(file, 'utf8').trimEnd()),
  ];
  write('LICENSE', `${paragraphs.join('\n\n')}\n`);

  return {
    write,
    pack,
    // An undefined cell joins as an empty one, so the columns after it keep their places. Nothing
    // is escaped: a tab or line break within a cell would split it.
    table(name: string, rows: Row[]): void {
      pack(`${name}.tsv.gz`, rows.map((row) => row.join('\t')).join('\n'));
      console.log(`${name}: ${rows.length} rows`);
    },
  };
}
