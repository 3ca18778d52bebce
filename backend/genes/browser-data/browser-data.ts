import { hash } from 'node:crypto';
import { mkdir, rename, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { errorMessage } from '#shared/error-message';
import {
  listDataSets,
  notInstalled,
  OWN_VERSIONS,
  USER_FILE_IDS,
  USER_FILES,
  USER_FOLDER,
  type DataSet,
  type DataSetId,
  type UserFileId,
} from '../data-sets.ts';
import { buildFastaIndex } from './fasta-index.ts';
import { builtInOntology, type Ontology } from '../ontology.ts';
import { builtInPhenotypeGenes, type PhenotypeGenes } from '../phenotype-genes.ts';
import { readOntology, readPhenotypeGenes } from './hpo.ts';
import { openReferenceSequence, type ReferenceSequence } from './reference-sequence.ts';
import { FileMemo, findUserFile, type UserFile } from './user-file.ts';

/**
 * The user's own reference files. The folder is looked at for every request, so a file counts without a restart.
 * What is missing or unusable is refused with a 501 and a sentence for the screen.
 */
export class BrowserData {
  readonly #folder: string;
  readonly #indexFolder: string;
  readonly #sequence = new FileMemo<ReferenceSequence>();
  readonly #ontology = new FileMemo<Ontology>();
  readonly #phenotypeGenes = new FileMemo<PhenotypeGenes>();

  constructor({ dataDir, cacheDir }: { dataDir: string; cacheDir: string }) {
    this.#folder = join(dataDir, USER_FOLDER);
    this.#indexFolder = join(cacheDir, 'sequence-indexes');
  }

  /** Undefined when the user has none. */
  find(id: UserFileId): Promise<UserFile | undefined> {
    return findUserFile(join(this.#folder, USER_FILES[id].file));
  }

  async sequence(): Promise<ReferenceSequence> {
    const fasta = await this.#required('sequence');
    const builtPath = join(this.#indexFolder, `${hash('sha256', fasta.version)}.fai`);
    const index = (await findUserFile(`${fasta.path}.fai`)) ?? (await findUserFile(builtPath));
    return this.#sequence.get({ ...fasta, version: `${fasta.version} ${index?.version}` }, async (path) => {
      if (!index) await writeWhole(builtPath, await buildFastaIndex(path));
      return openReferenceSequence(path, index?.path ?? builtPath);
    });
  }

  /** For work that only checks itself against the sequence, and is done without one too. */
  sequenceIfUsable(): Promise<ReferenceSequence | undefined> {
    return this.sequence().catch(() => undefined);
  }

  /** The user's own file goes first. What is wrong with it is told by the list of data sets. */
  ontology(): Promise<Ontology> {
    return this.#ownOntology().catch(builtInOntology);
  }

  phenotypeGenes(): Promise<PhenotypeGenes> {
    return this.#ownPhenotypeGenes().catch(builtInPhenotypeGenes);
  }

  /** Every data set, built in or not, as it stands now. */
  async dataSets(): Promise<DataSet[]> {
    const faults = new Map<UserFileId, string>();
    await Promise.all(
      USER_FILE_IDS.map((id) => this.#use(id).catch((error: unknown) => faults.set(id, errorMessage(error)))),
    );
    const isThere = async (id: UserFileId) => (await this.find(id).catch(() => true)) !== undefined;
    const unneeded = new Set<DataSetId>();
    for (const id of OWN_VERSIONS) if (!(await isThere(id))) unneeded.add(id);
    return listDataSets(faults).filter(({ id }) => !unneeded.has(id));
  }

  #use(id: UserFileId): Promise<unknown> {
    if (id === 'sequence') return this.sequence();
    if (id === 'hpo') return this.#ownOntology();
    return id === 'hpo-genes' ? this.#ownPhenotypeGenes() : this.#required(id);
  }

  async #ownOntology(): Promise<Ontology> {
    return this.#ontology.get(await this.#required('hpo'), readOntology);
  }

  async #ownPhenotypeGenes(): Promise<PhenotypeGenes> {
    return this.#phenotypeGenes.get(await this.#required('hpo-genes'), readPhenotypeGenes);
  }

  async #required(id: UserFileId): Promise<UserFile> {
    const file = await this.find(id);
    if (!file) throw notInstalled(id);
    return file;
  }
}

/** Half an index must never be found. */
async function writeWhole(path: string, text: string): Promise<void> {
  await mkdir(dirname(path), { recursive: true });
  await writeFile(`${path}.part`, text);
  await rename(`${path}.part`, path);
}
