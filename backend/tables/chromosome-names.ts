// "chr17" and "17" are one chromosome, and so are "chrM" and "MT". The same rule in TypeScript and in SQL.

export function chromosomeKey(name: string): string {
  const key = name.toUpperCase().replace(/^CHR/, '');
  return key === 'MT' ? 'M' : key;
}

export function chromosomeKeySql(expression: string): string {
  const upper = `upper(${expression})`;
  const key = `if(starts_with(${upper}, 'CHR'), ${upper}[4:], ${upper})`;
  return `if(${upper} IN ('MT', 'CHRMT'), 'M', ${key})`;
}

/** Every way to write the chromosome, in upper case. */
export function chromosomeSpellings(name: string): string[] {
  const key = chromosomeKey(name);
  return (key === 'M' ? ['M', 'MT'] : [key]).flatMap((bare) => [bare, `CHR${bare}`]);
}

/** Sorts 1, 2 ... 22, X, Y, M, and other contigs after them. */
export function chromosomeRankSql(expression: string): string {
  const key = chromosomeKeySql(expression);
  const named = `CASE ${key} WHEN 'X' THEN 1001 WHEN 'Y' THEN 1002 WHEN 'M' THEN 1003 ELSE 1004 END`;
  return `if(${expression} IS NULL, NULL, coalesce(try_cast(${key} AS UTINYINT), ${named}))`;
}
