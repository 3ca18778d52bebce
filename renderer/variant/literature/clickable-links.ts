import { Pipe, type PipeTransform } from '@angular/core';
import { outside, pubmedAddress } from '../links/outside-address';

const WORD = String.raw`\s*(\w+)`;

const linkRules: { prefix: string; id: string; address(id: string): string }[] = [
  { prefix: 'dbVar:', id: WORD, address: (id) => outside('ncbi')`/dbvar/?term=${id}` },
  {
    prefix: 'morbid:',
    id: WORD,
    address: (id) => outside('omim')`/search?index=entry&limit=10&sort=score+desc%2C+prefix_sort+desc&search=${id}`,
  },
  { prefix: 'HI3:', id: WORD, address: (id) => outside('clinGen')`/kb/genes?page=1&size=50&search=${id}` },
  { prefix: 'PMID:', id: WORD, address: pubmedAddress },
  { prefix: 'LINK:', id: String.raw`(\S+)`, address: (id) => id.replaceAll('"', '%22') },
  { prefix: 'CLN:', id: String.raw`(\d+)`, address: (id) => outside('ncbi')`/clinvar/?term=${id}%5BAlleleID%5D` },
];

/** All rules in one pass, so that none finds its prefix inside a link that another has made. */
const REFERENCE = new RegExp(linkRules.map(({ prefix, id }) => prefix + id).join('|'), 'g');

/** Turns the references in a text of the service into links. The result is markup for `[innerHTML]`, which sanitizes it. */
@Pipe({ name: 'clickableLinks' })
export class ClickableLinksPipe implements PipeTransform {
  transform(text: string | null | undefined): string {
    return (text ?? '').replace(REFERENCE, (reference) => {
      const rule = linkRules.find(({ prefix }) => reference.startsWith(prefix));
      if (!rule) return reference;
      const id = reference.slice(rule.prefix.length).trim();
      return `<a href="${rule.address(id)}" target="_blank" rel="nofollow" class="link link-primary">${rule.prefix}${id}</a>`;
    });
  }
}
