import { execFileSync } from 'node:child_process';

/** The lines that `bcftools`, `tabix` or `bgzip` prints: programs that share no code with ours. */
export function judge(program: 'bcftools' | 'tabix' | 'bgzip', ...args: string[]): string[] {
  const output = execFileSync(program, args, { encoding: 'utf8', maxBuffer: Infinity, stdio: 'pipe' });
  return output.split('\n').slice(0, -1);
}

/** A small VCF. Blanks in `lines` stand for tabs; a declaration is "KIND ID NUMBER TYPE DESCRIPTION". */
export function vcfText(declarations: string[], samples: string[], lines: string[]): string {
  const meta = declarations.map((declaration) => {
    const [kind, id, number, type, ...description] = declaration.split(' ');
    return `##${kind}=<ID=${id},Number=${number},Type=${type},Description="${description.join(' ')}">`;
  });
  const columns = ['#CHROM POS ID REF ALT QUAL FILTER INFO', ...(samples.length > 0 ? ['FORMAT'] : []), ...samples];
  const tabbed = [columns.join(' '), ...lines].map((line) => line.replaceAll(' ', '\t'));
  return `${['##fileformat=VCFv4.3', '##contig=<ID=1>', ...meta, ...tabbed].join('\n')}\n`;
}
