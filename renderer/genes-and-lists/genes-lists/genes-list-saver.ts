import type { GenesList, GenesListEntryRequest, GenesListWithEntries } from '#shared/api/genes-lists';
import type { ListDetails, ListUpdate } from '#shared/api/list-fields';
import { isRecord } from '#shared/json';
import type { GenesListApi } from './genes-list-api';

type Client = Pick<
  GenesListApi,
  'createGenesList' | 'updateGenesList' | 'listMyGenesLists' | 'getGenesListWithEntries' | 'addEntries' | 'deleteEntry'
>;

/** A gene that the list had when the editing began carries the id of its entry. */
export type WantedGene = GenesListEntryRequest & { id?: string };

const keyOf = ({ symbol, hgncId, comment }: GenesListEntryRequest) => JSON.stringify([symbol, hgncId, comment]);

/**
 * Brings one list to what was edited. That takes several requests, of which any may break off before or after it was
 * stored, so a repeated save looks at the list again and sends only what still differs.
 */
export class GenesListSaver {
  private readonly client: Client;
  private readonly loaded: GenesListWithEntries | undefined;
  private id: string | undefined;
  private storedDetails: string | undefined;
  private unansweredCreation: ListDetails | undefined;
  private readonly sentGenes = new Set<string>();
  private mayDiffer = false;

  /** Without a loaded list, the first save creates one. */
  constructor(client: Client, loaded?: GenesListWithEntries) {
    this.client = client;
    this.loaded = loaded;
    this.id = loaded?.id;
  }

  /** Known as soon as the list exists, also when the rest of the save has failed. */
  get listId(): string | undefined {
    return this.id;
  }

  /** After the details, which make sure that there is a list. */
  async saveGenes(genes: readonly WantedGene[]): Promise<void> {
    const { id } = this;
    if (id === undefined) return;
    const loadedIds = new Set(this.loaded?.entries.map((entry) => entry.id));
    const stored = (this.mayDiffer ? await this.client.getGenesListWithEntries(id) : this.loaded)?.entries ?? [];
    const keptIds = new Set(genes.map((gene) => gene.id));
    const missing = new Map(genes.filter((gene) => !loadedIds.has(gene.id ?? '')).map((gene) => [keyOf(gene), gene]));

    const unwanted: string[] = [];
    for (const entry of stored) {
      // What a colleague has added meanwhile was never sent from here, and stays.
      const isWanted = loadedIds.has(entry.id)
        ? keptIds.has(entry.id)
        : missing.delete(keyOf(entry)) || !this.sentGenes.has(keyOf(entry));
      if (!isWanted) unwanted.push(entry.id);
    }

    this.mayDiffer = true;
    for (const key of missing.keys()) this.sentGenes.add(key);
    const added = [...missing.values()].map(({ symbol, hgncId, comment }) => ({ symbol, hgncId, comment }));
    if (added.length > 0) await this.client.addEntries(id, added);
    for (const entryId of unwanted) {
      await this.client.deleteEntry(id, entryId).catch((failure: unknown) => {
        // A colleague has removed it too.
        if (statusOf(failure) !== 404) throw failure;
      });
    }
  }

  async saveDetails({ seen, ...details }: ListUpdate): Promise<void> {
    this.id ??= (await this.createdUnanswered())?.id;
    if (this.id === undefined) this.id = await this.create(details);
    else if (this.storedDetails !== JSON.stringify(details)) {
      this.storedDetails = undefined;
      // Nobody else has changed a list that was only made here.
      await this.client.updateGenesList(this.id, this.loaded ? { ...details, seen } : details);
    }
    this.storedDetails = JSON.stringify(details);
  }

  private async create(details: ListDetails): Promise<string> {
    try {
      return (await this.client.createGenesList(details)).id;
    } catch (failure) {
      const status = statusOf(failure);
      if (!(status >= 400 && status < 500)) this.unansweredCreation = details;
      throw failure;
    }
  }

  /** Such a list would hold its name against every further try. */
  private async createdUnanswered(): Promise<GenesList | undefined> {
    if (!this.unansweredCreation) return undefined;
    const { name, ownerUserId, ownerOrganizationId } = this.unansweredCreation;
    const { content } = await this.client.listMyGenesLists(
      ownerOrganizationId ? { ownerOrganizationId } : { ownerUserId },
    );
    this.unansweredCreation = undefined;
    return content.find((list) => list.entriesCount === 0 && [list.name, list.title].includes(name));
  }
}

function statusOf(failure: unknown): number {
  return isRecord(failure) ? Number(failure['status']) : 0;
}
