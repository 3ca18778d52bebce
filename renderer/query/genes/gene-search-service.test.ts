/*
 * Checks the order and the limit of the prefix search on a small trie, then the service with its
 * real list of symbols.
 */
import { ApplicationRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';
import { GeneSearchService } from './gene-search-service';
import { GeneSymbolTrie } from './gene-symbol-trie';

describe('gene symbol search', () => {
  it('gives the prefix itself, then digits in order, then the rest as first met', () => {
    const trie = new GeneSymbolTrie();
    // Digits are compared one character at a time, so AB10 comes before AB2. ABC is the sixth
    // match and falls to the default limit of five.
    for (const symbol of ['ABZ', 'AB-1', 'AB2', 'AB10', 'ABC', 'AB']) trie.insert(symbol);
    expect(trie.searchPrefix('AB')).toEqual(['AB', 'AB10', 'AB2', 'ABZ', 'AB-1']);
  });

  it('completes from the built-in list', async () => {
    const service = TestBed.inject(GeneSearchService);
    // The list is loaded asynchronously; before it has arrived every search gives an empty result.
    await TestBed.inject(ApplicationRef).whenStable();
    expect(service.searchGenePrefix('BRCA').slice(0, 3)).toEqual(['BRCA1', 'BRCA1P1', 'BRCA2']);
    expect(['MT-ND4', 'ND4'].map((prefix) => service.searchGenePrefix(prefix))).toEqual([['MT-ND4', 'MT-ND4L'], []]);
    // In turn: too short, a leading digit, a leading blank, the wrong case, and no such symbol.
    expect(['B', '5S', ' B', 'brca', 'QQQQ'].flatMap((prefix) => service.searchGenePrefix(prefix))).toEqual([]);
  });
});
