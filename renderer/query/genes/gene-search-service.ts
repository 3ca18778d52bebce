import { computed, Injectable, resource } from '@angular/core';
import { GeneSymbolTrie } from './gene-symbol-trie';

/** Completes gene symbols without a server. The list is fetched when the service is made, not with the application. */
@Injectable({ providedIn: 'root' })
export class GeneSearchService {
  private readonly symbols = resource({
    loader: async (): Promise<string[]> => (await import('./data/gene-symbols.json')).default,
  });

  private readonly trie = computed(() => {
    const trie = new GeneSymbolTrie();
    if (this.symbols.hasValue()) for (const symbol of this.symbols.value()) trie.insert(symbol);
    return trie;
  });

  /** At most five symbols; none until the list has arrived. Case counts. */
  searchGenePrefix(prefix: string): string[] {
    if (prefix.length < 2 || /^[\d\s]/.test(prefix)) return [];
    return this.trie().searchPrefix(prefix, 5);
  }
}
