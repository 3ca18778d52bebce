import type Docxtemplater from 'docxtemplater';
import { errorMessage } from '#shared/error-message';
import { isRecord } from '#shared/json';
import { HttpError, MEGABYTE } from '../http/http-error.ts';

/** What a template unpacks to. An uploaded one has 50 MB at most, nearly all of it pictures, which are packed already. */
const MOST_UNPACKED_BYTES = 64 * MEGABYTE;

/** Opens a DOCX whose text holds placeholders such as {sampleName} and loops such as {#variants}...{/variants}. */
export async function openTemplate(
  bytes: Uint8Array,
  onAsked?: (name: string, isKnown: boolean) => void,
): Promise<Docxtemplater> {
  // With the first report: at the start it would keep the window closed for longer.
  const { default: Templater } = await import('docxtemplater');
  try {
    return new Templater(await unzipped(bytes), {
      paragraphLoop: true,
      linebreaks: true,
      stripInvalidXMLChars: true,
      errorLogging: false,
      // The library's own hook for missing values is not told of loops and conditions.
      parser: (tag) => ({
        get(scope: unknown, { num: depth, meta, scopePath }) {
          if (tag === '.') return scope;
          // {@name} would put the user's text into the document as XML.
          const name = (meta.part.module === 'rawxml' ? '@' : '') + tag.trim();
          const isKnown = isRecord(scope) && Object.hasOwn(scope, name);
          if (isKnown || depth === 0) onAsked?.(name, isKnown);
          const value = isKnown ? scope[name] : undefined;
          // An entry that has no such list finds the one that it stands in, and each level would multiply the rounds.
          const isWithinItself = scopePath.slice(depth).some((outer) => outer.trim() === name);
          if (Array.isArray(value) && meta.part.module === 'loop' && isWithinItself) {
            throw new Error(`the list {#${name}} stands within itself. Close it with {/${name}} first.`);
          }
          return typeof value === 'string' ? printable(value) : value;
        },
      }),
      nullGetter: () => '',
    });
  } catch (error) {
    throw new HttpError(422, `This is not a usable DOCX template: ${explanation(error)}`);
  }
}

/** Slides paste a vertical tab as a line break. A document that holds any of the others does not open. */
function printable(text: string): string {
  return text.replaceAll('\v', ' ').replace(/[\p{Surrogate}\uFFFE\uFFFF]/gu, '');
}

async function unzipped(bytes: Uint8Array) {
  const { default: PizZip } = await import('pizzip');
  let archive: InstanceType<typeof PizZip>;
  try {
    archive = new PizZip(bytes);
  } catch (cause) {
    throw new Error('the file is damaged or of another format. Save it as .docx and try again.', { cause });
  }
  // The archive's directory tells the sizes before anything is unpacked.
  const sizes = Object.values(archive.files).map((part) => {
    const packed: unknown = Reflect.get(part, '_data');
    return isRecord(packed) ? Number(packed['uncompressedSize'] ?? 0) : 0;
  });
  if (sizes.reduce((sum, size) => sum + size, 0) > MOST_UNPACKED_BYTES) {
    throw new Error(`it unpacks to more than ${MOST_UNPACKED_BYTES / MEGABYTE} MB. Make it smaller.`);
  }
  return archive;
}

export async function renderReport(template: Uint8Array, data: object): Promise<Uint8Array<ArrayBuffer>> {
  const unknown = new Set<string>();
  const filled = new Set<string>();
  const report = await openTemplate(template, (name, isKnown) =>
    isKnown ? filled.add(name) : unknown.add(`{${name}}`),
  );
  fill(report, data);
  // A misspelt placeholder would leave a finding out of the report without anybody noticing.
  if (unknown.size > 0) {
    throw new HttpError(422, `The template asks for ${[...unknown].join(', ')}, which a report does not have.`);
  }
  if (hidesFiles(data, filled)) {
    const advice = 'Add {variantDisplay} or {sourceFile} to its list of variants.';
    throw new HttpError(422, `The template would not show which file each variant is from. ${advice}`);
  }
  try {
    return new Uint8Array(report.toBuffer());
  } catch {
    // Parts that hold no text are unpacked only now.
    throw new HttpError(422, 'The template is damaged. Save it as .docx again and try once more.');
  }
}

export function fill(report: Docxtemplater, data: object): void {
  try {
    report.render(data);
  } catch (error) {
    throw new HttpError(422, `The template could not be filled: ${explanation(error)}`);
  }
}

/** A variant names its file only where it could be another person's, and then the document has to say so too. */
function hidesFiles(data: object, filled: ReadonlySet<string>): boolean {
  const variants = 'variants' in data && data.variants;
  const namesFiles = Array.isArray(variants) && variants.some((variant) => isRecord(variant) && variant['sourceFile']);
  const listsVariants = filled.has('variants') || filled.has('variantRows');
  return namesFiles && listsVariants && !filled.has('variantDisplay') && !filled.has('sourceFile');
}

/** The library gathers a template's faults, each with a sentence for its author. */
function explanation(error: unknown): string {
  const {
    errors,
    rootError,
    explanation: sentence,
  } = isRecord(error) && isRecord(error['properties']) ? error['properties'] : {};
  if (Array.isArray(errors)) return [...new Set(errors.map(explanation))].join('; ');
  if (rootError instanceof Error) return rootError.message;
  return typeof sentence === 'string' ? sentence : errorMessage(error);
}
