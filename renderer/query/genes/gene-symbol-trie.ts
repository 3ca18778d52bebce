interface TrieNode {
  /** A plain object lists digits first and then the other characters as they were added: the order of the search. */
  children: Record<string, TrieNode>;
  isEndOfWord: boolean;
  gene?: string;
}

const emptyNode = (): TrieNode => ({ children: {}, isEndOfWord: false });

export class GeneSymbolTrie {
  private readonly root = emptyNode();

  insert(symbol: string): void {
    let node = this.root;
    for (const character of symbol) node = node.children[character] ??= emptyNode();
    node.isEndOfWord = true;
    node.gene = symbol;
  }

  searchPrefix(prefix: string, limit = 5): string[] {
    let node: TrieNode | undefined = this.root;
    for (const character of prefix) node = node?.children[character];
    return node ? symbolsBelow(node).take(limit).toArray() : [];
  }
}

function* symbolsBelow(node: TrieNode): Generator<string> {
  if (node.isEndOfWord && node.gene) yield node.gene;
  for (const child of Object.values(node.children)) yield* symbolsBelow(child);
}
