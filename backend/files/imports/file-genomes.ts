// What is known of the genome of a VCF whose header names none: what its alleles show, or else what a user said.
import type { ColumnSemantic } from '#shared/enumerations';
import { GENOME_BUILDS } from '#shared/genome-build';
import type { GenomeBuild } from '#shared/local-import';
import type { Database } from '../../database/database.ts';
import type { Caller } from '../../http/caller.ts';
import type { SourceFile } from '../compression/source-file.ts';
import type { OpenedFile } from './file-format.ts';

/** For the records that name the file's genome. */
export interface KnownGenome {
  fileId: string;
  fileName: string;
  genomeBuild: GenomeBuild;
  /** Of the file's own columns. What a row has beside them was looked up on hg38. */
  ownRoles: ReadonlySet<ColumnSemantic | undefined>;
}

interface Told {
  chosen?: GenomeBuild;
  /** Absent until the whole file was read. */
  byAlleles?: GenomeBuild | 'unclear';
}

/** The caller is nobody where the file's alleles told it. */
type OnChange = (known: KnownGenome, caller?: Caller) => void;

export class FileGenomes {
  readonly #database: Database;
  readonly #onChange: OnChange;
  /** Of the files that were opened since the start. */
  readonly #known = new Map<string, KnownGenome>();
  readonly #details = new Map<string, OpenedFile['details']>();

  constructor(database: Database, onChange: OnChange) {
    this.#database = database;
    this.#onChange = onChange;
  }

  /** Undefined while it is only assumed, and for a file whose header names it. */
  of(fileId: string): KnownGenome | undefined {
    return this.#known.get(fileId);
  }

  /** What the file's import says of it, also where that is only assumed. Nothing for a format that names none. */
  detailsOf(fileId: string): OpenedFile['details'] {
    return this.#details.get(fileId);
  }

  /** Completes the details that the header gave, and brings them up to date later on. */
  settle(fileId: string, opened: OpenedFile): void {
    this.#complete(fileId, opened);
    this.#details.set(fileId, opened.details);
  }

  #complete(fileId: string, opened: OpenedFile): void {
    this.#known.delete(fileId);
    if (!hasUnnamedGenome(opened)) return;
    const { chosen, byAlleles } = this.#toldOf(fileId, opened.file);
    const shown = GENOME_BUILDS.find((build) => build === byAlleles);
    const genomeBuild = shown ?? chosen;
    opened.details = {
      ...opened.details,
      genomeBuild: genomeBuild ?? 'hg38',
      genomeBuildAssumed: !genomeBuild,
      genomeBuildSource: shown ? 'ALLELES' : chosen && 'USER',
    };
    if (!genomeBuild) return;
    const ownRoles = new Set(opened.config.columns.map(({ role }) => role));
    this.#known.set(fileId, { fileId, fileName: opened.file.name, genomeBuild, ownRoles });
  }

  isJudged(fileId: string, { file }: OpenedFile): boolean {
    return this.#toldOf(fileId, file).byAlleles !== undefined;
  }

  keep(fileId: string, opened: OpenedFile, told: Told, caller?: Caller): void {
    const { chosen, byAlleles } = { ...this.#toldOf(fileId, opened.file), ...told };
    const { size, modifiedMs } = opened.file;
    this.#database.atomically(() => {
      this.#database.run`
        INSERT OR REPLACE INTO file_genomes (fileId, size, modifiedMs, chosen, byAlleles)
        VALUES (${fileId}, ${size}, ${modifiedMs}, ${chosen}, ${byAlleles})`;
      this.settle(fileId, opened);
      const known = this.of(fileId);
      if (known) this.#onChange(known, caller);
    });
  }

  /** Another file under the same name may be on another genome. */
  #toldOf(fileId: string, { size, modifiedMs }: SourceFile): Told {
    const told = this.#database.get<Told>`
      SELECT chosen, byAlleles FROM file_genomes
      WHERE fileId = ${fileId} AND size = ${size} AND modifiedMs = ${modifiedMs}`;
    return told ?? {};
  }
}

/** Also when its genome has become known since. */
export function hasUnnamedGenome({ kind, details }: OpenedFile): boolean {
  return kind === 'vcf' && (details?.genomeBuildAssumed === true || details?.genomeBuildSource !== undefined);
}
