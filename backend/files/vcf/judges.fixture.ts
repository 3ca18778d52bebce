import { execFileSync } from 'node:child_process';

/** The lines that `bcftools`, `tabix` or `bgzip` prints: programs that share no code with ours. */
export function judge(program: 'bcftools' | 'tabix' | 'bgzip', ...args: string[]): string[] {
  const output = execFileSync(program, args, { encoding: 'utf8', maxBuffer: Infinity, stdio: 'pipe' });
  return output.split('\n').slice(0, -1);
}

/**
 * A small VCF. Blanks in `lines` stand for tabs; a declaration is "KIND ID NUMBER TYPE DESCRIPTION". An entry of VEP or
 * SnpEff may leave out its last parts: the file has them all, as those programs write them.
 */
export function vcfText(declarations: string[], samples: string[], lines: string[]): string {
  const meta = declarations.map((declaration) => {
    const [kind, id, number, type, ...description] = declaration.split(' ');
    return `##${kind}=<ID=${id},Number=${number},Type=${type},Description="${description.join(' ')}">`;
  });
  const columns = ['#CHROM POS ID REF ALT QUAL FILTER INFO', ...(samples.length > 0 ? ['FORMAT'] : []), ...samples];
  const partCounts = new Map(
    declarations.map((declaration) => [declaration.split(' ')[1], declaration.split('|').length]),
  );
  const complete = (entry: string, count: number) => entry + '|'.repeat(Math.max(count - entry.split('|').length, 0));
  const filled = lines.map((line) =>
    line.replaceAll(/\b(CSQ|ANN|vep)=([^; ]+)/g, (_, id: string, entries: string) => {
      const whole = entries.split(',').map((entry) => complete(entry, partCounts.get(id) ?? 0));
      return `${id}=${whole.join()}`;
    }),
  );
  const tabbed = [columns.join(' '), ...filled].map((line) => line.replaceAll(' ', '\t'));
  return `${['##fileformat=VCFv4.3', '##contig=<ID=1>', ...meta, ...tabbed].join('\n')}\n`;
}

/** As a spreadsheet saves the text: some quote every cell, others those that need it. Short lines are filled up. */
export function fromSpreadsheet(text: string, quotesAll = false): string {
  const quoted = (cell: string) => (quotesAll || /[",]/.test(cell) ? `"${cell.replaceAll('"', '""')}"` : cell);
  const width = Math.max(...text.split('\n').map((line) => line.split('\t').length));
  return text.replace(/.+/g, (line) => {
    const cells = line.split('\t');
    return [...cells.map(quoted), ...Array(width - cells.length).fill('')].join('\t');
  });
}
