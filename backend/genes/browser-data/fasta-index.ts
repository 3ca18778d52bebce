// The ".fai" file of samtools: for each sequence its name, length, first byte, and the bases and bytes of a line.
import { createReadStream } from 'node:fs';
import { open, readFile } from 'node:fs/promises';
import type { Contig } from '#shared/genome-build';
import { UnusableFile } from './user-file.ts';

export interface IndexEntry extends Contig {
  offset: number;
  lineBases: number;
  lineBytes: number;
}

const [LINE_FEED, RETURN, HEADER_MARK] = [0x0a, 0x0d, 0x3e];
const LONGEST_HEADER = 4096;

const nameIn = (header: string) => /^>(\S+)/.exec(header)?.[1];

export async function readFastaIndex(path: string): Promise<IndexEntry[]> {
  return (await readFile(path, 'utf8'))
    .trim()
    .split('\n')
    .map((line) => {
      const [name = '', ...numbers] = line.split('\t');
      const [length = NaN, offset = NaN, lineBases = NaN, lineBytes = NaN] = numbers.map(Number);
      if (!Number.isSafeInteger(length + offset + lineBases + lineBytes))
        throw new UnusableFile(path, 'it is not a FASTA index.');
      return { name, length, offset, lineBases, lineBytes };
    });
}

/** The index of another file, or of one whose download broke off, would give wrong bases without any error. */
export async function fitsIndex(fastaPath: string, entries: IndexEntry[]): Promise<boolean> {
  await using file = await open(fastaPath);
  const textAt = async (position: number, length: number) => {
    const { buffer, bytesRead } = await file.read(Buffer.alloc(length), { position });
    return buffer.toString('latin1', 0, bytesRead);
  };
  for (const { name, length, offset, lineBases, lineBytes } of entries) {
    const before = await textAt(Math.max(offset - LONGEST_HEADER, 0), Math.min(offset, LONGEST_HEADER));
    const lastBase = offset + Math.floor((length - 1) / lineBases) * lineBytes + ((length - 1) % lineBases);
    if (nameIn(before.split('\n').at(-2) ?? '') !== name || !before.endsWith('\n')) return false;
    if (!/^[a-z]\s*(>|$)/i.test(await textAt(lastBase, 4))) return false;
  }
  return true;
}

/** The text of the index. A whole genome takes some seconds, in which other requests go on. */
export async function buildFastaIndex(path: string): Promise<string> {
  const entries: IndexEntry[] = [];
  let offset = 0;
  let sawShortLine = false;

  function addLine(bytes: Buffer, start: number, end: number): void {
    const lineBytes = end + 1 - start;
    const bases = end - start - (bytes[end - 1] === RETURN ? 1 : 0);
    const entry = entries.at(-1);
    offset += lineBytes;
    if (bytes[start] === HEADER_MARK) {
      entries.push({
        name: nameIn(bytes.toString('utf8', start, end)) ?? '',
        length: 0,
        offset,
        lineBases: 0,
        lineBytes: 0,
      });
      sawShortLine = false;
    } else if (entry) {
      if (entry.lineBytes === 0) Object.assign(entry, { lineBases: bases, lineBytes });
      if (bases > entry.lineBases || (sawShortLine && bases > 0)) {
        throw new UnusableFile(path, `the lines of ${entry.name} differ in length.`);
      }
      sawShortLine = bases < entry.lineBases || lineBytes !== entry.lineBytes;
      entry.length += bases;
    } else throw new UnusableFile(path, 'it is not a FASTA file. If it is compressed, unpack it.');
  }

  // The pieces of a line that is not yet complete: some files hold a chromosome in one line.
  let pending: Buffer[] = [];
  for await (const chunk of createReadStream(path, { highWaterMark: 2 ** 20 })) {
    pending.push(chunk);
    if (!chunk.includes(LINE_FEED)) continue;
    const bytes = Buffer.concat(pending);
    let start = 0;
    for (let end; (end = bytes.indexOf(LINE_FEED, start)) >= 0; start = end + 1) addLine(bytes, start, end);
    pending = [bytes.subarray(start)];
  }
  const rest = Buffer.concat(pending);
  if (rest.length > 0) addLine(rest, 0, rest.length);

  return entries
    .map(
      ({ name, length, offset, lineBases, lineBytes }) =>
        `${[name, length, offset, lineBases, lineBytes].join('\t')}\n`,
    )
    .join('');
}
