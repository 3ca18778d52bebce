// What is known of the genome of a VCF whose header names none: what its alleles show, or else what a user said.
import type { ColumnSemantic } from '#shared/enumerations';
import { GENOME_BUILDS } from '#shared/genome-build';
import type { GenomeBuild } from '#shared/local-import';
import type { Database } from '../../database/database.ts';
import type { Caller } from '../../http/caller.ts';
import type { SourceFile } from '../compression/source-file.ts';
import type { OpenedFile } from './file-format.ts';

/** For the records that name the file's genome. */
export interface GenomeChange {
  fileId: string;
  fileName: string;
  genomeBuild: GenomeBuild;
  /** Of what was looked up on the wrong build, and that the file itself does not tell. */
  lostRoles: ColumnSemantic[];
  /** Nobody, where the file's alleles told it. */
  caller?: Caller;
}

interface Told {
  chosen?: GenomeBuild;
  /** Absent until the whole file was read. */
  byAlleles?: GenomeBuild | 'unclear';
}

export class FileGenomes {
  readonly #database: Database;
  readonly #onChange: (change: GenomeChange) => void;

  constructor(database: Database, onChange: (change: GenomeChange) => void) {
    this.#database = database;
    this.#onChange = onChange;
  }

  /** Completes the details that the header gave, and brings them up to date later on. */
  settle(fileId: string, opened: OpenedFile): void {
    if (!hasUnnamedGenome(opened)) return;
    const { chosen, byAlleles } = this.#toldOf(fileId, opened.file);
    const shown = GENOME_BUILDS.find((build) => build === byAlleles);
    opened.details = {
      ...opened.details,
      genomeBuild: shown ?? chosen ?? 'hg38',
      genomeBuildAssumed: !shown && !chosen,
      genomeBuildSource: shown ? 'ALLELES' : chosen && 'USER',
    };
  }

  isJudged(fileId: string, { file }: OpenedFile): boolean {
    return this.#toldOf(fileId, file).byAlleles !== undefined;
  }

  keep(
    fileId: string,
    opened: OpenedFile,
    told: Told,
    { layerRoles, caller }: { layerRoles: ColumnSemantic[]; caller?: Caller },
  ): void {
    const { chosen, byAlleles } = { ...this.#toldOf(fileId, opened.file), ...told };
    const { name: fileName, size, modifiedMs } = opened.file;
    this.#database.atomically(() => {
      this.#database.run`
        INSERT OR REPLACE INTO file_genomes (fileId, size, modifiedMs, chosen, byAlleles)
        VALUES (${fileId}, ${size}, ${modifiedMs}, ${chosen}, ${byAlleles})`;
      this.settle(fileId, opened);
      const { genomeBuild, genomeBuildAssumed } = opened.details ?? {};
      if (!genomeBuild || genomeBuildAssumed) return;
      const own = opened.config.columns.map(({ role }) => role);
      const lostRoles = genomeBuild === 'hg38' ? [] : layerRoles.filter((role) => !own.includes(role));
      this.#onChange({ fileId, fileName, genomeBuild, lostRoles, caller });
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
