/*
 * Runs each listing through the folder lookup, the filter and the sort in that order, and compares
 * the names that come out.
 */
import { expect, it } from 'vitest';
import { type FileSort, sortLevel } from '../../samples/files/file-level';
import { filesIn, filterFiles } from './repository-files';

// By name, folders stay ahead of files even when descending. By type, a folder takes its place as
// the word folder, after bam and fasta. Rows of equal type keep their listed order.
it.each<[string[], string, FileSort['column'], FileSort['direction'], string]>([
  [[], '', 'name', 'desc', 'project-alpha-results batch-002 batch-001 global-summary.pdf'],
  [[], 'folder', 'size', 'asc', 'batch-001 batch-002 project-alpha-results'],
  [['batch-001'], '', 'name', 'asc', 'QC-report.pdf sample-A.bam sample-A.vcf sample-B.vcf'],
  [['batch-001'], '', 'type', 'desc', 'sample-A.vcf sample-B.vcf QC-report.pdf sample-A.bam'],
  [['batch-001'], ' VCF ', 'name', 'asc', 'sample-A.vcf sample-B.vcf'],
  [['batch-002'], '', 'type', 'asc', 'sample-C.bam sample-C.fasta annotations'],
  [['batch-002'], 'csv', 'name', 'asc', ''],
  [['nowhere'], '', 'name', 'asc', ''],
])('in %o, "%s" by %s %s lists %s', (path, text, column, direction, names) => {
  const rows = sortLevel(filterFiles(filesIn(path), text), { column, direction });
  expect(rows.map(({ name }) => name).join(' ')).toBe(names);
});
