// The genes of each phenotype, as the Human Phenotype Ontology relates them by way of diseases.
import { lazily } from '#shared/lazily';
import { genesByNcbiId, mainGene, type Gene } from './genes.ts';
import type { LineIndex } from './line-index.ts';
import { termNumber, type HpoTerm, type Ontology } from './ontology.ts';
import { readLines } from './reference-data.ts';

/** A gene that the reference data lacks keeps the ontology's symbol. */
export interface HpoGene {
  symbol: string;
  gene?: Gene;
}

/** A term's number, how many genes it has, and its own: rows of the table of genes. */
export function packGenesRow(number: string, count: number, genes: Iterable<number>): string[] {
  let last = 0;
  const steps = [...genes]
    .sort((a, b) => a - b)
    .map((gene) => {
      const step = gene - last;
      last = gene;
      return step;
    });
  return [number, String(count), steps.join(' ')];
}

export class PhenotypeGenes {
  readonly #relations: LineIndex;
  /** NCBI number and symbol. */
  readonly #genes: LineIndex;
  readonly #counts: ReadonlyMap<string, number>;
  readonly #joined: Promise<HpoGene>[] = [];

  constructor(relations: LineIndex, genes: LineIndex) {
    this.#relations = relations;
    this.#genes = genes;
    this.#counts = new Map(
      Array.from({ length: relations.length }, (_, row) => {
        const [number = '', count] = relations.fields(row);
        return [number, Number(count)];
      }),
    );
  }

  countOf(id: string): number {
    return this.#counts.get(termNumber(id)) ?? 0;
  }

  /** A term has the genes of the terms below it too. */
  of(term: HpoTerm, ontology: Ontology): Promise<HpoGene[]> {
    const [terms, genes] = [new Set([term.id]), new Set<number>()];
    for (const id of terms) {
      let gene = 0;
      const [, , steps] = this.#relations.find(0, termNumber(id)).flatMap((row) => this.#relations.fields(row));
      for (const step of steps ? steps.split(' ') : []) genes.add((gene += Number(step)));
      for (const child of ontology.term(id)?.children ?? []) terms.add(child);
    }
    return Promise.all([...genes].sort((a, b) => a - b).map((row) => this.#geneAt(row)));
  }

  #geneAt(row: number): Promise<HpoGene> {
    const [ncbiId = '', symbol = ''] = this.#genes.fields(row);
    return (this.#joined[row] ??= joinGene(ncbiId, symbol));
  }
}

/** By symbol first: the number of TERC is that of another gene here. */
async function joinGene(ncbiId: string, symbol: string): Promise<HpoGene> {
  const gene = (await mainGene(symbol)) ?? (await genesByNcbiId(ncbiId))[0];
  return { symbol: gene?.symbol ?? symbol, gene };
}

export const builtInPhenotypeGenes = lazily(
  async () => new PhenotypeGenes(await readLines('hpo/relations'), await readLines('hpo/genes')),
);
