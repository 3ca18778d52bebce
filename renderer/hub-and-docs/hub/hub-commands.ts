// The commands of the maker's client, which are there to be copied into a shell.

/** Databases are named by others: a name must stay one word of the command, and never become a command of its own. */
function shellWord(id: string): string {
  return /^[A-Za-z0-9@._\-/:]+$/.test(id) ? id : `'${id.replaceAll("'", String.raw`'\''`)}'`;
}

export function pullCommand(id: string, program = 'MirevoClient.jar'): string {
  return `java -jar ${program} annotation pull --id ${shellWord(id)}`;
}

export function annotateCommand(...ids: string[]): string {
  const quoted = ids.map((id) => (shellWord(id) === id ? `"${id}"` : shellWord(id)));
  const options = ['--input-vcf input.vcf', '--output-vcf output.vcf', `--annotations ${quoted.join(' ')}`];
  return ['java -jar MirevoClient.jar vcf annotate', ...options].join(' \\\n  ');
}

/** As a block of markdown. */
export const shellBlock = (command: string) => `\`\`\`bash\n${command}\n\`\`\``;
