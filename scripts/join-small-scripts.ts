// The bundler gives what some screens share a script of its own for each set of sharers: opening a table asked for a
// hundred, most under a kilobyte, and each costs as much as twenty kilobytes more. Here the small ones become two.
import { globSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join, resolve } from 'node:path';
import type { CodeSplittingGroup } from 'rolldown';

/** Angular's own copy, which has just written these scripts. */
const { rolldown }: typeof import('rolldown') = createRequire(import.meta.resolve('@angular/build'))('rolldown');

/** In bytes, with all that a script imports besides the main one: the joined script must not drag a library along. */
const SMALL = 30_000;

/** Joins the small scripts of a built page that many of its screens ask for. */
export async function joinSmallScripts(pageFolder: string): Promise<void> {
  const folder = resolve(pageFolder);
  const scripts = globSync('*.js', { cwd: folder });
  const main = scripts.find((name) => name.startsWith('main-'));
  if (!main) throw new Error(`${pageFolder} has no main script.`);

  const weights = new Map<string, number>();
  const joinSmall: CodeSplittingGroup['name'] = (script, graph) => {
    let weight = weights.get(script);
    if (weight === undefined) {
      const reached = new Set([script]);
      weight = 0;
      for (const id of reached) {
        const info = graph.getModuleInfo(id);
        if (!info || info.isEntry) continue;
        weight += info.code?.length ?? 0;
        for (const imported of info.importedIds) reached.add(imported);
      }
      weights.set(script, weight);
    }
    return weight <= SMALL ? 'shared' : null;
  };

  const bundle = await rolldown({
    input: { main: join(folder, main) },
    // A package that is named here is one that the build has left out on purpose.
    external: /^[^./]/,
    preserveEntrySignatures: 'allow-extension',
  });
  const { output } = await bundle.generate({
    minify: { mangle: false, compress: false },
    // Browsers keep a script for as long as its name, so the name tells of the content as it is now.
    entryFileNames: 'main-[hash].js',
    chunkFileNames: 'chunk-[hash].js',
    codeSplitting: {
      groups: [
        { name: 'main', tags: ['$initial'], priority: 3 },
        { name: joinSmall, debugName: 'nearly every screen', minShareCount: 40, priority: 2 },
        { name: joinSmall, debugName: 'many screens', minShareCount: 8, maxModuleSize: 3000, priority: 1 },
      ],
    },
  });
  await bundle.close();

  for (const name of scripts) rmSync(join(folder, name));
  for (const file of output) if (file.type === 'chunk') writeFileSync(join(folder, file.fileName), file.code);
  const index = join(folder, 'index.html');
  writeFileSync(index, readFileSync(index, 'utf8').replace(main, output[0].fileName));
}
